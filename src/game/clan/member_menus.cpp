/*
 * Builds the menus for clan members and carries out what the player chooses. Which entries the
 * member menu has depends on the office of the player's character and, for leader and deputies, on
 * the chosen member too. Actions of the clan look the member up again by name when they run, and
 * do nothing if nobody by that name is left. Dismissing, expelling and leaving first ask for
 * confirmation, and the confirmed action closes the dialog before it sends its request. Changes to
 * sorting and filter end in showFromTop(), which sorts the list anew and starts it at the first
 * row.
 */
#include "game/clan/member_menus.h"
#include "base/text.h"
#include "game/clan/ClanList.h"
#include "game/clan/clan_panel.h"
#include "game/people/people.h"
#include "game/people/person_commands.h"
#include "panel/GameScr.h"
#include "panel/feature_panel.h"
#include "panel/panel_state.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/messages/open_messages.h"
#include "tiles/TileMap.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void viewPlayer(const Value& name);
void appointMenu(const Value& name);
void appointDeputy(const Value& name);
void appointElder(const Value& name);
void askDismiss(const Value& name);
void dismiss(const Value& name);
void askExpel(const Value& name);
void expel(const Value& name);
void askLeave();
void leave();
void inviteToTerritory(const Value& name);
void warMenu(const Value& name);
void inviteToWar(const Value& name);
void inviteAllToWar();
void openSettings();
void toggleSortByWeek();

// Null if the player with this name has left the clan meanwhile.
Ref<Member> memberNamed(const Value& name) {
  for (auto& member : getClanMembers())
    if (member->name == name.get<std::string>()) return member;
  return nullptr;
}

// Runs f with the service and the member as the list has them now, not as they were when the menu
// opened. A member with an empty name is passed over like a missing one, so no request goes out
// without a name.
template <class F>
void withMember(const Value& name, F&& f) {
  if (const auto member = memberNamed(name); member && !member->name.empty()) f(*Service::GetCurrent(), *member);
}

class Entries {
 public:
  // Returns the object itself so that calls can be chained, even on a temporary that lives only
  // until show() at the end of the statement.
  Entries& add(const std::string& caption, Action run, const Value& param = {}) {
    all_.addElement(make<Command>(caption, std::move(run), param));
    return *this;
  }
  void show() const {
    if (!all_.isEmpty()) GameCanvas::getMenu()->startAt(all_);
  }

 private:
  MyVector<Command> all_;
};

// ---- The menu for a member. Its entries depend on the office of the player's character
void addInvitation(Entries& menu, const std::string& name) {
  // The current map decides which invitation is offered: on maps 98 and 104 the entry leads to a
  // further menu for the war, elsewhere it invites to the territory directly. The map is read when
  // the menu is built.
  const int map = TileMap::getMapId();
  if (map == 98 || map == 104) menu.add(r::clanMenu[7], warMenu, name);
  else menu.add(r::clanMenu[6], inviteToTerritory, name);
}

void addForLeader(Entries& menu, const Member& member) {
  // This also covers the player's own entry, as the player is the leader here.
  if (member.type == ClanRole::leader) return;
  // Someone with an office can only be dismissed, so turning an elder into a deputy takes two
  // steps in this menu: dismiss, then appoint.
  const bool hasOffice = member.type == ClanRole::elder || member.type == ClanRole::deputy;
  menu.add(hasOffice ? r::dismiss : r::appoint, hasOffice ? askDismiss : appointMenu, member.name);
  addInvitation(menu, member.name);
  menu.add(r::expel, askExpel, member.name);
}

void addForDeputy(Entries& menu, const Member& member) {
  // Deputies get no entries against the leader or themselves.
  if (member.type == ClanRole::leader || member.name == Char::ownChar()->name) return;
  menu.add(r::expel, askExpel, member.name);
  addInvitation(menu, member.name);
}

// The command behind "yes" has to close the dialog itself, which is why dismiss(), expel() and
// leave() all lead to endDialog().
void ask(const std::string& question, Action yes, const Value& name = {}) {
  GameCanvas::ask(question, make<Command>(r::yes, std::move(yes), name));
}

void setRole(const Value& name, int role) {
  // Comes before the lookup, so the question disappears even if the member has left in the
  // meantime. Appointments arrive here straight from their menu, without a question.
  GameCanvas::endDialog();
  withMember(name, [=](auto& service, auto& member) { service.setClanRole(member.name, role); });
}

// ---- Menus and their actions
void showFromTop() {
  setItemSelect(0);
  panel::showRowsFromTop();
  sortClanMembers();
  clan::onChanged();
}

void openSettings() {
  // The caption tells what a tap will do, so it reads "on" while the setting is off.
  Entries()
      .add(text(r::clanMenu[0], ": ", clanOnlineFirst() ? r::off : r::on), clan::toggleOnlineOnly)
      .add(r::sortByWeeklyContribution, toggleSortByWeek)
      .add(r::clansShort, ClanList::openClans)
      .add(r::applicantsShort, ClanList::openApplicants)
      .show();
}

void viewPlayer(const Value& name) {
  withMember(name, [](auto&, auto& member) { person::openPlayerPanel(member.name); });
}
void appointMenu(const Value& name) {
  Entries().add(r::clanOffices[0], appointDeputy, name).add(r::clanOffices[1], appointElder, name).show();
}
void appointDeputy(const Value& name) { setRole(name, ClanRole::deputy); }
void appointElder(const Value& name) { setRole(name, ClanRole::elder); }
void askDismiss(const Value& name) { ask(text(name.get<std::string>(), ": ", r::askDismiss), dismiss, name); }
void dismiss(const Value& name) { setRole(name, ClanRole::member); }
void askExpel(const Value& name) { ask(text(name.get<std::string>(), ": ", r::askExpel), expel, name); }
void expel(const Value& name) {
  GameCanvas::endDialog();
  withMember(name, [](auto& service, auto& member) { service.expelClanMember(member.name); });
}
void askLeave() { ask(r::askLeaveClan, leave); }
void leave() { GameCanvas::endDialog(), Service::GetCurrent()->leaveClan(); }

void inviteToTerritory(const Value& name) {
  withMember(name, [](auto& service, auto& member) { service.clanMemberCommand(member.name); });
}
void warMenu(const Value& name) {
  // The second entry needs no name, since it addresses the whole clan.
  Entries().add(r::inviteThisPlayer, inviteToWar, name).add(r::inviteAll, inviteAllToWar).show();
}
void inviteToWar(const Value& name) {
  withMember(name, [](auto& service, auto& member) { service.inviteToClanWar(member.name); });
}
void inviteAllToWar() { Service::GetCurrent()->inviteAllToClanWar(); }

void toggleSortByWeek() { setClanByScore(!clanByScore()), showFromTop(); }
}  // namespace

// Serves both the entry in the settings and the check box below the table of members.
void clan::toggleOnlineOnly() {
  setClanOnlineFirst(!clanOnlineFirst());
  showFromTop();
}

void clan::openMemberMenu(const Value& name) {
  const auto member = memberNamed(name);
  // If the member has gone, no menu opens at all, not even the general entries.
  if (!member) return;
  const int role = Char::ownChar()->clanRole;
  Entries menu;
  if (role == ClanRole::leader) addForLeader(menu, *member);
  if (role == ClanRole::deputy) addForDeputy(menu, *member);
  // Everybody gets the settings. Elders and ordinary members see only these and the entry to
  // leave, which a leader doesn't get.
  menu.add(r::configuration, openSettings);
  if (role != ClanRole::leader) menu.add(r::clanMenu[1], askLeave);
  menu.show();
}

void clan::openPlayerMenu(const Value& param) {
  // The member isn't looked up here: the commands need only the name, and viewPlayer() does the
  // lookup when it is chosen.
  const auto name = param.get<std::string>();
  GameCanvas::showMenu({make<Command>(r::playerMenu[6], viewPlayer, name), person::chat(name), person::invite(name),
                        person::goTo(name), person::befriend(name)});
}
