#include "auto/steps/AutoParty.h"

#include <algorithm>
#include <map>

#include "auto/AutoStep.h"
#include "auto/own_accounts.h"
#include "auto/steps/PartyHunt.h"
#include "base/environment.h"
#include "base/hook.h"
#include "game/people/auto_accept.h"
#include "game/people/party_commands.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/people.h"
#include "world/player_name.h"

namespace {
constexpr int betweenMs = 1000, againMs = 31000, createMs = 5000;
constexpr int mostMembers = 5;  // a larger party has no room for another member

struct State {
  std::map<std::string, std::int64_t> askedAt;  // when each player was last asked, by name
  std::int64_t next = 0, nextCreate = 0;
  int nextPlace = 0;
  bool isAutomatic = false;  // true: the account may leave this party for a new one of the leader
};

// Leaving: the account is about to leave its party. StaysOut: it has left, and joins no party by itself.
struct Exit {
  enum { outlivesLogin };
  enum { None, Leaving, StaysOut } state = None;
  void update() {
    const bool isAlone = GameScr::getPartyMembers().isEmpty();
    if (state != (isAlone ? Leaving : StaysOut)) return;
    state = isAlone ? StaysOut : None;
    if (isAlone) PartyHunt::Leave();
  }
};

Preferences& settings() { return ClientSettings::getPreferences(); }
bool staysOut() { return tab<Exit>().state != Exit::None; }
bool isLeader() { return settings().PartyPanelRole == AutoParty::Leader; }
bool hasRoom() { return GameScr::isPartyLeader() && GameScr::getPartyMembers().size() <= mostMembers; }

std::string invitedAt(int place) {
  return !staysOut() && isLeader() && settings().PartyInviteEnabled[place]
             ? comparableName(settings().PartyInviteNames[place])
             : "";
}
bool invites(const std::string& name) {
  for (int i = 0; i < AutoParty::places; i++)
    if (const auto one = invitedAt(i); !one.empty() && (name.empty() || isSameName(one, name))) return true;
  return false;
}
bool invitesAnybody() { return invites(""); }

// The account of this window in whose party box the current account's character is ticked; -1: none.
int invitingTab() {
  for (int other = 0; other < ClientManager::tabCount; other++) {
    const auto owner = ClientManager::contextAt(other)->ownChar;
    if (!owner || tabOf(owner->name) != other) continue;
    bool isWanted = false;
    ClientManager::runInTab(other, [&, own = comparableName(Char::ownChar()->name)] { isWanted = invites(own); });
    if (isWanted) return other;
  }
  return -1;
}

// The leader to join; empty: none. This is the leader that is ticked in the party box. Without a tick, it is the
// account of this window whose hunt this account follows, or one that invites this account. An account that invites
// players itself only joins an account in a lower tab; otherwise two accounts that invite each other would both join.
std::string leaderToJoin() {
  if (staysOut()) return "";
  if (!isLeader() && settings().PartyRequestEnabled) return comparableName(settings().PartyLeaderName);
  const int followed = PartyHunt::FindLeaderTab(), tab = followed >= 0 ? followed : invitingTab();
  if (tab < 0 || (invitesAnybody() && tab >= ClientManager::getCurrentTab())) return "";
  return comparableName(ClientManager::contextAt(tab)->ownChar->name);
}

bool isCurrentTab(int tab) { return tab == ClientManager::getCurrentTab(); }

// True if the account in this tab follows the current account's hunt.
bool isFollowedBy(int tab) {
  int leader = -1;
  if (tab >= 0 && !isCurrentTab(tab)) ClientManager::runInTab(tab, [&] { leader = PartyHunt::FindLeaderTab(); });
  return isCurrentTab(leader);
}

bool shouldLead() {
  if (invitesAnybody()) return leaderToJoin().empty();
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    if (isFollowedBy(tab)) return true;
  return false;
}

// False for an account of this window that wouldn't join, for example because the player has taken it out of the party.
bool wouldJoin(const std::string& name) {
  const int tab = tabOf(name);
  std::string leader = name;
  if (tab >= 0) ClientManager::runInTab(tab, [&] { leader = leaderToJoin(); });
  return tab < 0 || isSameName(leader, Char::ownChar()->name);
}

bool isInParty(const std::string& name) {
  return std::ranges::any_of(GameScr::getPartyMembers(), [&](auto& one) { return isSameName(one->name, name); });
}

bool isInGame(const std::string& name) {
  const int tab = tabOf(name);
  if (tab >= 0) return ClientManager::contextAt(tab)->isLoggedIn;
  return std::ranges::any_of(GameScr::getCharsInMap(), [&](auto& one) { return one && isSameName(one->name, name); });
}

bool mayAsk(const std::string& name) {
  auto& s = tab<State>();
  const auto asked = s.askedAt.find(name);
  if (name.empty() || isSameName(name, Char::ownChar()->name) || isInParty(name)) return false;
  if (asked != s.askedAt.end() && steadyMs() < asked->second + againMs) return false;
  s.askedAt[name] = steadyMs();
  return true;
}

// Joins the leader's party. After a lost connection the leader makes a new one, so leave the old party for it. A party
// that the player has made by hand is kept, unless the leader was in it.
void join(const std::string& leader) {
  auto& s = tab<State>();
  if (GameScr::getPartyMembers().isEmpty()) {
    if (mayAsk(leader)) Service::GetCurrent()->requestJoinParty(leader);
  } else if (isInParty(leader)) {
    s.isAutomatic = true;
  } else if (s.isAutomatic && isInGame(leader)) {
    s.askedAt.clear();
    Service::GetCurrent()->leaveParty();
  }
}

void invite() {
  auto& s = tab<State>();
  s.isAutomatic |= GameScr::isPartyLeader();
  if (GameScr::getPartyMembers().isEmpty()) {
    if (steadyMs() < s.nextCreate) return;
    s.nextCreate = steadyMs() + createMs;
    return Service::GetCurrent()->createParty();
  }
  for (int i = 0; hasRoom() && i < AutoParty::places; i++) {
    const auto name = invitedAt(std::exchange(s.nextPlace, (s.nextPlace + 1) % AutoParty::places));
    if (wouldJoin(name) && mayAsk(name)) return Service::GetCurrent()->inviteToParty(name);
  }
}

AutoStep::Result tick() {
  auto& s = tab<State>();
  tab<Exit>().update();
  if (steadyMs() < s.next) return AutoStep::GoOn;
  s.next = steadyMs() + betweenMs;
  if (GameScr::getPartyMembers().isEmpty()) s.isAutomatic = false;
  if (shouldLead()) invite();
  else if (const auto leader = leaderToJoin(); !leader.empty()) join(leader);
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::Party, "party", tick);
const At partyLeft(Moment::PartyLeft, "party", [] { tab<Exit>().state = Exit::Leaving; });

bool isWanted(const std::string& name) {
  return !name.empty() && (invites(comparableName(name)) || isFollowedBy(tabOf(name))) && hasRoom();
}
const SetHook hook{GameScr::isWantedInParty, isWanted};
}  // namespace

namespace AutoParty {
void OnBoxUsed(int waitMs) {
  tab<State>().next = steadyMs() + waitMs;
  tab<Exit>() = {};
}

bool OnInvitation(int inviter, const std::string& name) {
  const auto leader = leaderToJoin();
  if (leader.empty() || !isSameName(leader, comparableName(name)) || !GameScr::getPartyMembers().isEmpty())
    return false;
  Service::GetCurrent()->acceptPartyInvitation(inviter);
  return true;
}
}  // namespace AutoParty
