// The menus of the party panel. A menu belongs to the member it was opened on: the list may have changed before the
// player answers it.
#include "game/people/party_commands.h"

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/panel/actions.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "game/people/person_commands.h"
#include "game/people/row_panel.h"
#include "game/people/social_state.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "world/Char.h"
#include "world/Party.h"

namespace {
using namespace GameScr;

enum Action {
  openParty = 1100062,
  openFinder = 1100061,
  createParty = 110471,
  leave = 110701,
  lock = 110702,
  unlock = 110703,
  autoAcceptMenu = 110711,
  expel = 110801,
  handOver = 110802,
  look = 110804,
  accept = 110806,
  refuse = 110807
};

int rowOfMember(const std::string& name) {
  const auto& members = getPartyMembers();
  int row = members.size() - 1;
  while (row >= 0 && members.elementAt(row)->name != name) row--;
  return row;
}

// ---- Members
void openLeaderMenu(const Value&) {
  const auto leader = getPartyMembers().elementAt(0);
  if (!leader) return;
  GameCanvas::showMenu(
      {make<Command>(mResources::leaveParty, leave),
       leader->isLock ? make<Command>(mResources::openParty, unlock) : make<Command>(mResources::lockParty, lock),
       make<Command>("Cài tự duyệt", autoAcceptMenu)});
}

void openMemberMenu(const Value& param) {
  const auto name = param.get<std::string>();
  if (name.empty()) return;
  GameCanvas::showMenu({make<Command>(mResources::partyMemberMenu[0], expel, name),
                        make<Command>(mResources::partyMemberMenu[1], handOver, name),
                        person::command(person::Befriend, name),
                        make<Command>(mResources::playerMenu[7], person::Chat, name),
                        make<Command>(mResources::playerMenu[6], look, name)});
}

template <void (Service::*request)(int row)>
void withMember(const Value& name) {
  const int row = rowOfMember(name.get<std::string>());
  if (row >= 0) (*Service::GetCurrent().*request)(row);
}

// Only who is on this map can be looked at.
void lookAtMember(const Value& param) {
  const int row = param.isEmpty() ? getListSelect() : rowOfMember(param.get<std::string>());
  const auto entry = getPartyMembers().elementAt(row);
  const auto member = entry ? entry->member.get() : nullptr;
  if (!member || member->charId == Char::ownChar()->charId) return;
  Service::GetCurrent()->requestPlayerInfo(member->name);
  closeAllPanels();
}

void openNoPartyMenu(const Value&) {
  GameCanvas::showMenu(
      {make<Command>(mResources::createParty, createParty), make<Command>(mResources::selfMenu[4], openFinder)});
}

// ---- Who asks to join
void openRequestMenu(const Value& name) {
  if (!findPartyRequest(name.get<std::string>())) return;
  GameCanvas::showMenu(
      {make<Command>(mResources::agree, accept, name), make<Command>(mResources::cancel, refuse, name)});
}

template <void (Service::*answer)(std::string_view name)>
void answerRequest(const Value& param) {
  const auto request = findPartyRequest(param.get<std::string>());
  if (!request) return;
  (*Service::GetCurrent().*answer)(request->name);
  getPartyRequests().removeElement(request);
  updatePartyCommands();
}

void forgetRequests(const Value&) {
  getPartyRequests().removeAllElements();
  showListFromTop();
}

Service& service() { return *Service::GetCurrent(); }
const Actions rows{{openParty, [](auto&) { openPartyPanel(); }},
                   {openFinder, [](auto&) { openPartyFinder(); }},
                   {noPartyMenu, openNoPartyMenu},
                   {createParty, [](auto&) { service().createParty(); }},
                   {leaderMenu, openLeaderMenu},
                   {leaveAsMember, [](auto&) { service().leaveParty(); }},
                   {leave, [](auto&) { service().leaveParty(); }},
                   {lock, [](auto&) { service().setPartyLocked(true); }},
                   {unlock, [](auto&) { service().setPartyLocked(false); }},
                   {memberMenu, openMemberMenu},
                   {expel, withMember<&Service::expelPartyMember>},
                   {handOver, withMember<&Service::handOverPartyLeader>},
                   {look, lookAtMember},
                   {requestMenu, openRequestMenu},
                   {accept, answerRequest<&Service::acceptJoinRequest>},
                   {refuse, answerRequest<&Service::rejectJoinRequest>},
                   {clearRequests, forgetRequests}};
}  // namespace

namespace GameScr {
bool leadsParty() {
  const auto leader = getPartyMembers().elementAt(0);
  return leader && leader->charId == Char::ownChar()->charId;
}
bool canManageParty() { return getPartyMembers().isEmpty() || leadsParty(); }
}  // namespace GameScr
