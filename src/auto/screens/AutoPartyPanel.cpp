#include "auto/screens/AutoPartyPanel.h"

#include <algorithm>
#include <map>

#include "app/ClientSettings.h"
#include "auto/AutoStep.h"
#include "auto/steps/hunt_order.h"
#include "base/environment.h"
#include "base/text.h"
#include "game/people/party_commands.h"
#include "game/people/people.h"
#include "game/people/social_state.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "world/Char.h"
#include "world/Party.h"

namespace {
using AutoPartyPanel::Name;
constexpr int inviteMs = 1000, againMs = 31000, createMs = 5000;
constexpr int mostMembers = 5;  // beside whom one more has room

struct State {
  std::map<std::string, std::int64_t> asked;  // when, by name
  std::int64_t next = 0, nextCreate = 0;
  int place = 0;  // whose turn it is to be invited
};

const Preferences& wanted() { return ClientSettings::getPreferences(); }
bool isLeader() { return wanted().PartyPanelRole == AutoPartyPanel::Leader; }
bool isOwnName(const std::string& name) { return Name(Char::ownChar()->name) == name; }
bool isInParty(const std::string& name) {
  return std::ranges::any_of(GameScr::getPartyMembers(),
                             [&](auto& member) { return member && Name(member->name) == name; });
}
bool hasRoom() { return GameScr::leadsParty() && GameScr::getPartyMembers().size() <= mostMembers; }

std::string invited(int place) {  // "": nobody
  return wanted().PartyInviteEnabled[place] ? Name(wanted().PartyInviteNames[place]) : "";
}
bool isInvited(const std::string& name) {
  for (int i = 0; i < AutoPartyPanel::places; i++)
    if (invited(i) == name) return !name.empty();
  return false;
}

// False: it was asked not long ago.
bool mayAsk(const std::string& name) {
  auto& s = tab<State>();
  const auto now = steadyMs();
  if (const auto last = s.asked.find(name); last != s.asked.end() && now - last->second < againMs) return false;
  s.asked[name] = now;
  s.next = now + inviteMs;
  return true;
}

void joinLeader() {
  const auto leader = Name(wanted().PartyLeaderName);
  if (!wanted().PartyRequestEnabled || !GameScr::getPartyMembers().isEmpty() || leader.empty() || isOwnName(leader))
    return;
  if (mayAsk(leader)) Service::GetCurrent()->requestJoinParty(leader);
}

void invite() {
  auto& s = tab<State>();
  int count = 0;
  for (int i = 0; i < AutoPartyPanel::places; i++) count += !invited(i).empty();
  if (count == 0) return;
  if (GameScr::getPartyMembers().isEmpty()) {
    if (steadyMs() < s.nextCreate) return;
    s.nextCreate = steadyMs() + createMs;
    return Service::GetCurrent()->createParty();
  }
  for (int i = 0; i < AutoPartyPanel::places && hasRoom(); i++) {
    const auto name = invited(std::exchange(s.place, (s.place + 1) % AutoPartyPanel::places));
    if (name.empty() || isOwnName(name) || isInParty(name) || !mayAsk(name)) continue;
    return Service::GetCurrent()->inviteToParty(name);
  }
}

AutoStep::Result tick() {
  if (steadyMs() >= tab<State>().next) isLeader() ? invite() : joinLeader();
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::PartyPanel, "party", tick);

}  // namespace

bool AutoPartyPanel::AcceptRequest(const Party& request) {
  if (!isLeader() || !hasRoom() || !isInvited(Name(request.name))) return false;
  Service::GetCurrent()->acceptJoinRequest(request.name);
  return true;
}

// ---- What others ask
bool AutoPartyPanel::AcceptInvitation(int inviter, const std::string& name) {
  const auto leader = Name(wanted().PartyLeaderName);
  if (isLeader() || !wanted().PartyRequestEnabled || !GameScr::getPartyMembers().isEmpty() || leader.empty() ||
      Name(name) != leader)
    return false;
  Service::GetCurrent()->acceptPartyInvitation(inviter);
  return true;
}

namespace AutoPartyPanel {
std::string Name(const std::string& typed) { return trim(withoutVipTag(composed(trim(typed)))); }
void ActAtOnce() { tab<State>().next = 0; }
void WaitForName() { tab<State>().next = steadyMs() + inviteMs; }
}  // namespace AutoPartyPanel
