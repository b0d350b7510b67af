#include "app/GameCanvas.h"
#include "app/questions.h"
#include "base/text.h"
#include "game/clan/clan_panel.h"
#include "game/clan/members.h"
#include "game/panel/actions.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/people/people.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "map/TileMap.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "ui/Scroll.h"
#include "world/Char.h"
#include "world/Party.h"

namespace {
using namespace GameScr;
namespace r = mResources;

enum Role { Plain = 0, Elder = 2, Deputy = 3, Leader = 4 };
enum Action {
  // Of the members
  lookAt = 110805,
  settings = 14007,
  askLeave = 14008,
  leave = 140081,
  appointMenu = 14009,
  appointDeputy = 140091,
  appointElder = 140092,
  askDismiss = 140093,
  dismiss = 1400931,
  askExpel = 140094,
  expel = 1400941,
  inviteToTerritory = 140095,
  warMenu = 140096,
  inviteToWar = 1400961,
  inviteAllToWar = 1400962,
  onlineOnly = 140071,
  byWeek = 140072,
  // Of any player
  chat = 12002,
  inviteToParty = 110791,
  goTo = 14020,
  befriend = 110803
};

// Null when that player has left the clan meanwhile.
Ref<Member> memberNamed(const Value& name) {
  for (auto& member : getClanMembers())
    if (member->name == name.get<std::string>()) return member;
  return nullptr;
}

template <class F>
void withMember(const Value& name, F&& f) {
  if (const auto member = memberNamed(name); member && !member->name.empty()) f(*Service::GetCurrent(), *member);
}

class Entries {
 public:
  Entries& add(const std::string& caption, int action, const Value& param = {}) {
    all_.addElement(make<Command>(caption, action, param));
    return *this;
  }
  void show() const {
    if (!all_.isEmpty()) GameCanvas::getMenu()->startAt(all_, 3);
  }

 private:
  MyVector<Command> all_;
};

// ---- The menu of one's own office on a member
void addInvitation(Entries& menu, const std::string& name) {
  const int map = TileMap::getMapId();
  if (map == 98 || map == 104) menu.add(r::clanMenu[7], warMenu, name);
  else menu.add(r::clanMenu[6], inviteToTerritory, name);
}

void addForLeader(Entries& menu, const Member& member) {
  if (member.type == Leader) return;
  const bool hasOffice = member.type == Elder || member.type == Deputy;
  menu.add(hasOffice ? r::dismiss : r::appoint, hasOffice ? askDismiss : appointMenu, member.name);
  addInvitation(menu, member.name);
  menu.add(r::expel, askExpel, member.name);
}

void addForDeputy(Entries& menu, const Member& member) {
  if (member.type == Leader || member.name == Char::ownChar()->name) return;
  menu.add(r::expel, askExpel, member.name);
  addInvitation(menu, member.name);
}

void openMemberMenu(const Value& name) {
  const auto member = memberNamed(name);
  if (!member) return;
  const int role = Char::ownChar()->clanRole;
  Entries menu;
  if (role == Leader) addForLeader(menu, *member);
  if (role == Deputy) addForDeputy(menu, *member);
  menu.add(r::configuration, settings);
  if (role != Leader) menu.add(r::clanMenu[1], askLeave);
  menu.show();
}

void openPlayerMenu(const Value& name) {
  Entries()
      .add(r::playerMenu[6], lookAt, name)
      .add(r::chat, chat, name)
      .add(r::inviteToParty, inviteToParty, name)
      .add(r::moveTo, goTo, name)
      .add(r::playerMenu[3], befriend, name)
      .show();
}

void ask(const std::string& question, int yes, const Value& name = {}) {
  GameCanvas::ask(question, make<Command>(r::yes, yes, name));
}

void setRole(const Value& name, int role) {
  GameCanvas::endDialog();
  withMember(name, [=](auto& service, auto& member) { service.setClanRole(member.name, role); });
}

// ---- How the lists are shown
void showFromTop() {
  setListSelect(0);
  setItemSelect(0);
  getPanelScroll().clear();
  sortClanMembers();
  clan::onChanged();
}

void openSettings() {
  // Named after what choosing it does.
  Entries()
      .add(text(r::clanMenu[0], ": ", clanOnlineFirst() ? r::off : r::on), onlineOnly)
      .add(r::sortByWeeklyContribution, byWeek)
      .show();
}

const Actions memberRows{
    {clan::memberMenu, openMemberMenu},
    {clan::playerMenu, openPlayerMenu},
    {lookAt,
     [](auto& name) {
       withMember(name, [](auto& service, auto& member) {
         service.requestPlayerInfo(member.name);
         closeAllPanels();
       });
     }},
    {appointMenu,
     [](auto& name) {
       Entries().add(r::clanOffices[0], appointDeputy, name).add(r::clanOffices[1], appointElder, name).show();
     }},
    {appointDeputy, [](auto& name) { setRole(name, Deputy); }},
    {appointElder, [](auto& name) { setRole(name, Elder); }},
    {askDismiss, [](auto& name) { ask(r::askDismiss, dismiss, name); }},
    {dismiss, [](auto& name) { setRole(name, Plain); }},
    {askExpel, [](auto& name) { ask(r::askExpel, expel, name); }},
    {expel,
     [](auto& name) {
       GameCanvas::endDialog();
       withMember(name, [](auto& service, auto& member) { service.expelClanMember(member.name); });
     }},
    {askLeave, [](auto&) { ask(r::askLeaveClan, leave); }},
    {leave, [](auto&) { GameCanvas::endDialog(), Service::GetCurrent()->leaveClan(); }}};

const Actions invitationRows{
    {inviteToTerritory,
     [](auto& name) { withMember(name, [](auto& service, auto& member) { service.clanMemberCommand(member.name); }); }},
    {warMenu,
     [](auto& name) {
       Entries().add(r::inviteThisPlayer, inviteToWar, name).add(r::inviteAll, inviteAllToWar).show();
     }},
    {inviteToWar,
     [](auto& name) { withMember(name, [](auto& service, auto& member) { service.inviteToClanWar(member.name); }); }},
    {inviteAllToWar, [](auto&) { Service::GetCurrent()->inviteAllToClanWar(); }}};

const Actions settingRows{{settings, [](auto&) { openSettings(); }},
                          {onlineOnly, [](auto&) { clan::toggleOnlineOnly(); }},
                          {byWeek, [](auto&) { setClanByScore(!clanByScore()), showFromTop(); }}};
}  // namespace

void clan::toggleOnlineOnly() {
  setClanOnlineFirst(!clanOnlineFirst());
  showFromTop();
}
