// The menus of the party panel. Their commands carry a name, not a row, because the list may change before the player
// chooses.
#include "game/people/party_commands.h"

#include "base/text.h"
#include "game/people/auto_accept.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "game/people/person_commands.h"
#include "game/people/row_panel.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/people.h"
#include "world/player_name.h"

namespace {
using namespace GameScr;
void expel(const Value& param);
void handOver(const Value& param);
void accept(const Value& param);
void refuse(const Value& param);
void lock();
void unlock();

Service& service() { return *Service::GetCurrent(); }

int rowOfMember(const std::string& name) {
  const auto& members = getPartyMembers();
  int row = members.size() - 1;
  while (row >= 0 && members.elementAt(row)->name != name) row--;
  return row;
}

// Sends a request about a member of the party. The request names only the member's row, and an earlier request may
// still change the rows. So send nothing before the reply to the last request; otherwise the new one could be about
// another member.
template <void (Service::*request)(int row)>
bool requestAboutMember(const Value& name) {
  const int row = rowOfMember(name.get<std::string>());
  if (row < 0 || !awaited::tryBegin(awaited::Member)) return false;
  (*Service::GetCurrent().*request)(row);
  return true;
}

template <void (Service::*answer)(std::string_view name)>
void answerRequest(const Value& param) {
  const auto request = findPartyRequest(param.get<std::string>());
  if (!request) return;
  (*Service::GetCurrent().*answer)(request->name);
  getPartyRequests().removeElement(request);
}

// Removes the tick of a player in the HUD's party box. Otherwise automatic play would invite the player again.
void untickInPartyBox(const std::string& name) {
  auto& settings = ClientSettings::getPreferences();
  for (int i = 0; i < settings.PartyInviteNames.size(); i++)
    if (isSameName(comparableName(settings.PartyInviteNames[i]), comparableName(name)))
      settings.PartyInviteEnabled[i] = false;
  ClientSettings::save();
}

void lock() { service().setPartyLocked(true); }
void unlock() { service().setPartyLocked(false); }
void expel(const Value& name) {
  GameCanvas::askFirst(mResources::format(mResources::askExpelMember, name.get<std::string>()), [name] {
    if (requestAboutMember<&Service::expelPartyMember>(name)) untickInPartyBox(name.get<std::string>());
  });
}
void handOver(const Value& name) {
  GameCanvas::askFirst(text("Nhường chức nhóm trưởng cho ", name.get<std::string>(), "?"),
                       [name] { requestAboutMember<&Service::handOverPartyLeader>(name); });
}
void accept(const Value& param) { answerRequest<&Service::acceptJoinRequest>(param); }
void refuse(const Value& param) { answerRequest<&Service::rejectJoinRequest>(param); }
}  // namespace

namespace GameScr {
// ---- Members
void openLeaderMenu() {
  const auto leader = getPartyMembers().elementAt(0);
  if (!leader) return;
  GameCanvas::showMenu(
      {make<Command>(mResources::leaveParty, GameScr::leaveParty),
       leader->isLock ? make<Command>(mResources::openParty, unlock) : make<Command>(mResources::lockParty, lock),
       make<Command>("Cài tự duyệt", openAutoAcceptMenu)});
}

void openMemberMenu(const Value& param) {
  const auto name = param.get<std::string>();
  if (name.empty()) return;
  GameCanvas::showMenu({make<Command>(mResources::partyMemberMenu[0], expel, name),
                        make<Command>(mResources::partyMemberMenu[1], handOver, name), person::befriend(name),
                        person::whisper(name), lookAtMember(name)});
}

void openNoPartyMenu() {
  GameCanvas::showMenu({make<Command>(mResources::createParty, [] { service().createParty(); }),
                        make<Command>(mResources::selfMenu[4], openPartyFinder)});
}

// ---- Requests to join
void openRequestMenu(const Value& name) {
  if (!findPartyRequest(name.get<std::string>())) return;
  GameCanvas::showMenu(
      {make<Command>(mResources::agree, accept, name), make<Command>(mResources::cancel, refuse, name)});
}

void forgetRequests() { getPartyRequests().removeAllElements(); }

void leaveParty() {
  GameCanvas::askFirst(mResources::askLeaveParty, [] {
    runEvent(Moment::PartyLeft);
    service().leaveParty();
  });
}

Ref<Command> lookAtMember(const std::string& name) {
  return make<Command>(mResources::playerMenu[6], [name] {
    const auto entry = getPartyMembers().elementAt(rowOfMember(name));
    const auto member = entry ? entry->member.get() : nullptr;
    if (member) person::openPlayerPanel(member->name);
  });
}

bool isPartyLeader() {
  const auto leader = getPartyMembers().elementAt(0);
  return leader && leader->charId == Char::ownChar()->charId;
}
bool canManageParty() { return getPartyMembers().isEmpty() || isPartyLeader(); }
}  // namespace GameScr
