#include "auto/steps/party_bonds.h"

#include <algorithm>

#include "app/ClientSettings.h"
#include "app/character_settings.h"
#include "auto/Handle.h"
#include "auto/PlayerAsked.h"
#include "auto/modes/Buff.h"
#include "auto/own_accounts.h"
#include "auto/screens/AutoPartyPanel.h"
#include "auto/steps/PartyHunt.h"
#include "base/environment.h"
#include "game/people/party_commands.h"
#include "game/people/people.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "login/SelectServerScr.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "world/Char.h"
#include "world/Party.h"
#include "world/player_name.h"

namespace {
using AutoPartyPanel::Name;

// Characters that this TAB has played.
struct Played {
  enum { outlivesLogin };
  std::set<std::string> names;
};
bool hasPlayed(const std::string& name) {
  return isSameName(SelectServerScr::getCharacter(), name) ||
         std::ranges::any_of(tab<Played>().names, [&](auto& one) { return isSameName(one, name); });
}

const At linkEnded(Moment::LinkEnded, "party", [] {
  if (GameScr::getPartyMembers().size() > 1) party::companions().partedAt = steadyMs();
});
}  // namespace

namespace party {
void notePlayed() { tab<Played>().names.insert(Name(Char::ownChar()->name)); }

Companions& companions() { return ofCharacter<Companions>(); }
const Preferences& wanted() { return ClientSettings::getPreferences(); }
bool isLeader() { return wanted().PartyPanelRole == AutoPartyPanel::Leader; }
bool isOwnName(const std::string& name) { return isSameName(Char::ownChar()->name, name); }
bool isPlayedHere(const std::string& name) {
  bool isPlayed = false;
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    ClientManager::runInTab(tab, [&] { isPlayed |= hasPlayed(name); });
  return isPlayed;
}

bool isInParty(const std::string& name) {
  return std::ranges::any_of(GameScr::getPartyMembers(),
                             [&](auto& member) { return member && isSameName(member->name, name); });
}

std::vector<std::string> invited() {
  std::vector<std::string> names;
  for (int i = 0; i < wanted().PartyInviteNames.size(); i++)
    if (const auto name = Name(wanted().PartyInviteNames[i]); wanted().PartyInviteEnabled[i] && !name.empty())
      names.push_back(name);
  return names;
}

bool isInvited(const std::string& name) {
  return std::ranges::any_of(invited(), [&](auto& one) { return isSameName(one, name); });
}

void stopInviting(const std::string& name) {
  auto& settings = ClientSettings::getPreferences();
  for (int i = 0; i < settings.PartyInviteNames.size(); i++)
    if (isSameName(Name(settings.PartyInviteNames[i]), name)) settings.PartyInviteEnabled[i] = false;
}

bool isInGame(const std::string& name) {
  const int tab = tabOf(name);
  return tab >= 0 ? ClientManager::contextAt(tab)->isLoggedIn
                  : std::ranges::any_of(GameScr::getCharsInMap(),
                                        [&](auto& player) { return player && isSameName(player->name, name); });
}

bool isAmongItsOwn() {
  return std::ranges::all_of(GameScr::getPartyMembers(), [](auto& member) {
    return member && (tabOf(member->name) >= 0 || isInvited(Name(member->name)));
  });
}

// A healer that helps its leader leaves the party that it leads: others make one, and it joins them.
bool isHelper() { return bool(Handle::GetRunning<Buff>()); }
bool isReadyToLead(const std::string& name) {
  bool helps = false;
  if (const int tab = tabOf(name); tab >= 0) ClientManager::runInTab(tab, [&] { helps = isHelper(); });
  return isInGame(name) && !helps;
}

// Who leads an account that hunts hunts himself.
bool mayLeadHere(int leaderTab) {
  bool hunts = true, helps = false;
  if (leaderTab >= 0) ClientManager::runInTab(leaderTab, [&] { hunts = PartyHunt::IsActive(), helps = isHelper(); });
  return !helps && (hunts || !PartyHunt::IsActive());
}

// Its leader, or the character that its player has exchanged him for.
std::string followed() {
  auto leader = Name(wanted().PartyLeaderName);
  if (leader.empty() || tabOf(leader) >= 0) return leader;
  for (int tab : otherAccounts()) {
    if (!ClientManager::contextAt(tab)->isLoggedIn || !mayLeadHere(tab)) continue;
    std::string next;
    ClientManager::runInTab(tab, [&] {
      if (isLeader() && hasPlayed(leader)) next = Name(Char::ownChar()->name);
    });
    if (!next.empty()) return next;
  }
  return leader;
}

bool wantsToJoin(const std::string& leader) {
  return !isLeader() && !leader.empty() && wanted().PartyRequestEnabled && isSameName(followed(), leader);
}

std::vector<int> accounts() {
  std::vector<int> all;
  for (int tab = 0; tab < ClientManager::tabCount; tab++) {
    const auto own = ClientManager::contextAt(tab)->ownChar;
    if (own && tabOf(own->name) == tab) all.push_back(tab);
  }
  return all;
}
std::vector<int> otherAccounts() {
  auto all = accounts();
  std::erase(all, ClientManager::getCurrentTab());
  return all;
}

// Accounts of this window that belong to the running one's party, whichever of the two has the other's name.
std::vector<int> ownMembers() {
  auto all = otherAccounts();
  std::erase_if(all, [own = Name(Char::ownChar()->name)](int tab) {
    bool isMember = isInvited(Name(ClientManager::contextAt(tab)->ownChar->name));
    ClientManager::runInTab(tab, [&] { isMember |= wantsToJoin(own); });
    return !isMember;
  });
  return all;
}

bool leadsMembers() { return isLeader() && !isHelper() && (!invited().empty() || !ownMembers().empty()); }

std::set<std::string> memberNames() {
  std::set<std::string> names;
  for (auto& member : GameScr::getPartyMembers())
    if (member) names.insert(Name(member->name));
  return names;
}

void noteCompanions() {
  auto& c = companions();
  const auto members = memberNames();
  c.names.insert(members.begin(), members.end());
  if (members.size() < 2) return;
  c.hasLed = GameScr::leadsParty();
  if (std::ranges::any_of(members, [](auto& name) { return tabOf(name) < 0; })) c.asked = 0;
  if (steadyMs() >= c.partedAt + partedMs) c.last.clear();  // else some are still to come back
  c.last.insert(members.begin(), members.end());
}

bool isPlayerHere() { return ClientManager::isOnScreen() && IsPlayerThere(); }

bool isCompanion(const std::string& name) {
  const auto& names = companions().names;
  return names.contains(name) && names.contains(Name(Char::ownChar()->name));
}

// Its player's other accounts in the game that have been in a party with it.
std::vector<int> ownCompanions() {
  auto all = otherAccounts();
  std::erase_if(all, [own = Name(Char::ownChar()->name)](int tab) {
    const auto* other = ClientManager::contextAt(tab);
    bool isMutual = other->isLoggedIn && isCompanion(Name(other->ownChar->name));
    ClientManager::runInTab(tab, [&] { isMutual &= isCompanion(own); });
    return !isMutual;
  });
  return all;
}

// Who leads it from another window: named by its player, or joined.
std::string host() {
  const auto leader = followed();
  if (wantsToJoin(leader) && tabOf(leader) < 0) return leader;
  return isCompanion(companions().host) ? companions().host : "";
}

// Players of another window whom it invites, or who were in its last party, and whom nobody has sent away. When they
// have left it, its player, if he is there, chooses himself whom to play with: with a party of its own nobody can
// invite the account.
bool missesFriends() {
  const auto isMissing = [](auto& name) { return !isInParty(name) && tabOf(name) < 0; };
  if (isLeader() && std::ranges::any_of(invited(), isMissing)) return true;
  if (isPlayerHere() && steadyMs() >= companions().partedAt + partedMs) return false;
  return std::ranges::any_of(companions().last,
                             [&](auto& name) { return isCompanion(name) && isMissing(name) && !isInvited(name); });
}
}  // namespace party
