// Who has no party goes to that of those to whom it belongs; if none of them has one, the first makes it. Of two
// parties whoever follows goes to whom he follows, else the smaller one to the larger. The lead goes back to who is
// followed, unless it was handed over. A locked party is open while somebody is missing. Friends are asked twice, then
// rarely.
#include "auto/steps/party_reunion.h"

#include <algorithm>
#include <map>

#include "app/ClientSettings.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/Tries.h"
#include "auto/own_accounts.h"
#include "auto/screens/AutoPartyPanel.h"
#include "auto/steps/party_bonds.h"
#include "base/environment.h"
#include "base/text.h"
#include "game/panel/panel_state.h"
#include "game/people/party_commands.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "platform/bilingual.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Party.h"
#include "world/player_name.h"

namespace {
using AutoPartyPanel::Name;
using namespace party;
constexpr int lookMs = 250, inviteMs = 1000, againMs = 31000, createMs = 5000;
constexpr int searchMs = 60000, foundMs = 5000, leftMs = 1000;
constexpr int mostMembers = 5;  // beside whom one more has room
constexpr int inVain = 2;       // requests; the next one comes much later, or when the party has changed

struct Asked {
  std::int64_t at = 0;
  int times = 0;
  bool isHere = false;  // in another TAB
};

struct State {
  std::map<std::string, Asked> asked;  // by name
  int members = 0;                     // who were in the party then
  std::int64_t changedAt = 0;
  std::int64_t next = 0, nextCreate = 0, foundedAt = 0;
  bool isChosen = false;  // to lead, by who led before
  std::string chosenBy;   // the lead has only fallen to it if he is gone in the next moment
  std::int64_t chosenAt = 0;
  bool isFounder = false;       // its player has made this party
  bool isLocked = false;        // its party
  std::set<std::string> names;  // who were in it a moment ago
  Tries lock;
  bool isLeaving = false;                               // for good: who is still in it is nobody's companion
  std::int64_t searchedAt = -searchMs, foundUntil = 0;  // a leader in another window
  std::string found;
};

bool isLocked() { return GameScr::leadsParty() && GameScr::getPartyMembers().firstElement()->isLock; }
bool hasRoom() { return GameScr::leadsParty() && GameScr::getPartyMembers().size() <= mostMembers; }

// Something has changed.
void askAgain(State& s) {
  for (auto& [name, asked] : s.asked) asked.times = std::min(asked.times, 1);
}

// An account of this window is asked when it is in the game and in no other party, and at once when it comes.
bool isAwaited(const std::string& name) {
  const int own = tabOf(name);
  const bool isOwn = own >= 0;
  bool isHere = isOwn && isInGame(name);
  if (isHere) ClientManager::runInTab(own, [&] { isHere = GameScr::getPartyMembers().size() <= 1; });
  auto& asked = tab<State>().asked[name];
  if (!std::exchange(asked.isHere, isHere) && isHere) asked.times = 0;
  return isOwn && !isHere;
}

// A party of one ends with each change of place: another account of this window is asked while it has one. If that is
// locked, its leader opens it first.
bool canTakeIn(const std::string& leader) {
  bool isOpen = true;
  if (const int tab = tabOf(leader); tab >= 0)
    ClientManager::runInTab(tab, [&, own = Name(Char::ownChar()->name)] {
      isOpen = GameScr::leadsParty() && !isLocked();
      if (isLocked()) companions().names.insert(own), companions().locked.insert(own);
    });
  return isOpen;
}

// False: it was asked not long ago. Who plays elsewhere is asked twice, and then rarely; other accounts of this window
// are asked until they answer.
bool mayAsk(const std::string& name) {
  auto& s = tab<State>();
  auto& asked = s.asked[name];
  const bool isInVain = asked.times >= inVain && tabOf(name) < 0;
  if (asked.times > 0 && steadyMs() < asked.at + (isInVain ? ClientAutoFlow::retryMs : againMs)) return false;
  asked.at = steadyMs();
  asked.times++;
  s.next = asked.at + inviteMs;
  return true;
}

// Who leads the party of another account, if this one may ask for a place there: no stranger is asked.
std::string leaderIn(int otherTab) {
  std::string first;
  bool isKnown = false;
  ClientManager::runInTab(otherTab, [&] {
    if (const auto head = GameScr::getPartyMembers().elementAt(0)) first = Name(head->name);
    isKnown = isInvited(first);
  });
  isKnown |= tabOf(first) >= 0 || companions().names.contains(first);
  return isKnown ? first : "";
}

// Its leader is in another party: he has lost his link, and is back, or has gone to friends.
bool isLeftBehind(const std::string& leader) {
  const int tab = tabOf(leader);
  if (tab < 0 || isInParty(leader) || !isAmongItsOwn() || !isInGame(leader)) return false;
  const auto first = leaderIn(tab);
  return !first.empty() && canTakeIn(first);
}

// Or others have joined his accounts meanwhile, whom nobody leaves: then he comes to them. The name of who leads there.
std::string leaderAmongOthers() {
  for (int tab : ownMembers()) {
    bool hasOthers = false;
    ClientManager::runInTab(tab, [&] { hasOthers = !isAmongItsOwn(); });
    if (const auto first = leaderIn(tab); hasOthers && !first.empty()) return first;
  }
  return "";
}

// His player may have let another of his accounts lead; and while he is away his members are under one of theirs.
std::string whoLeads(const std::string& leader) {
  std::string first = leader;
  const bool isHere = isReadyToLead(leader) || steadyMs() < tab<State>().foundUntil;
  for (int tab : accounts()) {
    bool belongs = false;
    ClientManager::runInTab(tab, [&] { belongs = isHere ? isOwnName(leader) : wantsToJoin(leader); });
    if (const auto head = leaderIn(tab); belongs && !head.empty()) first = head;
  }
  return first;
}

// He plays in another window, and has no party or doesn't answer: until he is asked again, it does without him.
bool isOutOfReach(const std::string& leader) {
  const auto& asked = tab<State>().asked[leader];
  const auto since = steadyMs() - asked.at;
  return tabOf(leader) < 0 && asked.times >= inVain && since >= againMs && since < ClientAutoFlow::retryMs;
}

// Whose party an account without one comes to: its leader's, or else that of its companions. "": nobody's
std::string leaderToJoin() {
  if (!GameScr::getPartyMembers().isEmpty()) return "";
  if (leadsMembers()) return leaderAmongOthers();
  const auto leader = followed();
  if (wantsToJoin(leader) && !isOwnName(leader) && !isOutOfReach(leader)) return whoLeads(leader);
  for (int tab : ownCompanions())
    if (const auto first = leaderIn(tab); !first.empty()) return first;
  return "";
}

// None of those who belong together has a party: the first of them makes one. An account that has led friends alone
// does so for them.
bool makesPartyAnew() {
  auto others = ownCompanions();
  if (others.empty()) return companions().hasLed && missesFriends();
  std::erase_if(others, [](int tab) { return !isReadyToLead(ClientManager::contextAt(tab)->ownChar->name); });
  return others.empty() || ClientManager::getCurrentTab() < others.front();
}

void create() {
  auto& s = tab<State>();
  if (steadyMs() < s.nextCreate) return;
  s.nextCreate = steadyMs() + createMs;
  Service::GetCurrent()->createParty();
}

// While its player's other account that leads is away or helps, and none of those who follow it has a party, the first
// of them makes one.
bool standsIn(const std::string& leader) {
  if (!isPlayedHere(leader) || isReadyToLead(leader)) return false;
  std::vector<int> followers;
  for (int tab : accounts()) {
    const bool isHere = ClientManager::contextAt(tab)->isLoggedIn;
    ClientManager::runInTab(tab, [&] {
      if (isHere && !isHelper() && wantsToJoin(leader)) followers.push_back(tab);
    });
  }
  const bool isJoined = followers.size() > 1 || isInGame(leader);
  return isJoined && !followers.empty() && followers.front() == ClientManager::getCurrentTab();
}

// The lead has only fallen to this account: it belongs to who has set the party up, and whom his friends look for.
void handBackTo(const std::string& leader) {
  if (!GameScr::leadsParty() || tab<State>().isChosen || !mayLeadHere(tabOf(leader))) return;
  const auto& members = GameScr::getPartyMembers();
  int row = members.size() - 1;
  while (row > 0 && !isSameName(members.elementAt(row)->name, leader)) row--;
  if (row > 0 && mayAsk(leader)) Service::GetCurrent()->handOverPartyLeader(row);
}

void joinLeader() {
  const auto leader = followed();
  if (GameScr::getPartyMembers().isEmpty()) {
    const auto first = leaderToJoin();
    if (!isHelper() && (first.empty() ? makesPartyAnew() : standsIn(first))) return create();
    if (!first.empty() && canTakeIn(first) && mayAsk(first)) Service::GetCurrent()->requestJoinParty(first);
  } else if (tab<State>().isFounder && tabOf(leader) < 0) {
    return;  // he wants it beside the friend whom it follows at other times
  } else if (wantsToJoin(leader) && isLeftBehind(leader)) {
    tab<State>().next = steadyMs() + inviteMs;
    Service::GetCurrent()->leaveParty();
  } else if (wantsToJoin(leader)) {
    handBackTo(leader);
  }
}

// Two accounts of this window are to lead, and invite one another: one party is enough, and the first of them makes it.
std::string leaderOfBoth() {
  const auto own = Name(Char::ownChar()->name);
  for (int tab : ownMembers()) {
    const bool makesIt = tab < ClientManager::getCurrentTab() && ClientManager::contextAt(tab)->isLoggedIn;
    bool leads = false;
    ClientManager::runInTab(tab, [&] {
      const bool hasNone = GameScr::getPartyMembers().isEmpty();
      leads = leadsMembers() && isInvited(own) && (hasRoom() || (makesIt && hasNone));
    });
    if (leads) return Name(ClientManager::contextAt(tab)->ownChar->name);
  }
  return "";
}

// He comes back to his accounts if others have joined them; a friend who leads there may be asleep.
void found() {
  auto first = leaderAmongOthers();
  if (first.empty()) first = leaderOfBoth();
  if (first.empty()) return create();
  if (isOutOfReach(first)) return create();
  if (canTakeIn(first) && mayAsk(first)) Service::GetCurrent()->requestJoinParty(first);
}

void invite() {
  if (GameScr::getPartyMembers().isEmpty()) return found();
  const auto wasHere = [](auto& name) {  // a moment ago: has he left?
    return std::ranges::any_of(tab<State>().names, [&](auto& one) { return isSameName(one, name); });
  };
  for (auto& name : invited()) {
    if (!hasRoom() || isOwnName(name) || isInParty(name) || wasHere(name) || isAwaited(name) || !mayAsk(name)) continue;
    return Service::GetCurrent()->inviteToParty(name);
  }
}

// Of the two parties into which a lost link has parted its last one, the smaller goes to the larger, and so does a
// leader to another whom he has invited.
bool isLargerHalf(const Party& party) {
  const auto name = Name(party.name);
  const bool isMissed = isInvited(name) ? isLeader() : companions().last.contains(name) && isCompanion(name);
  if (!isMissed) return false;
  const int size = GameScr::getPartyMembers().size();
  return party.size > size || (party.size == size && name < Name(Char::ownChar()->name));
}

// Who leads now, in another window, those to whom this account belongs; it is alone, or leads its player's others. Only
// the list of parties tells.
std::string leaderElsewhere() {
  auto& s = tab<State>();
  if (!GameScr::canManageParty() || s.isChosen || GameScr::getIsFindPartyPanel()) return "";
  if (steadyMs() < s.foundUntil) return s.found;
  auto& parties = GameScr::getPartySearchList();
  if (steadyMs() >= s.searchedAt + searchMs) {
    if (s.foundUntil <= s.searchedAt + foundMs) companions().asked = 0;
    s.searchedAt = steadyMs();
    parties.removeAllElements();
    Service::GetCurrent()->requestPartySearch();
  }
  if (steadyMs() >= s.searchedAt + foundMs) return "";
  s.found.clear();
  for (auto& party : parties) {
    if (!party || party->size > mostMembers || tabOf(party->name) >= 0) continue;
    const bool isHost = isSameName(party->name, host());
    if (s.isFounder && !isInvited(Name(party->name))) continue;
    if (isHost || (s.found.empty() && isLargerHalf(*party))) s.found = Name(party->name);
  }
  if (!s.found.empty()) s.foundUntil = steadyMs() + searchMs;
  return s.found;
}

// A lost link has parted it from friends: it goes where they are now, or lets who led them lead again. False: nothing
// to do.
bool returnToFriends() {
  auto& s = tab<State>();
  auto& c = companions();
  const auto leader = s.isFounder ? "" : host();
  if (s.isFounder && !leadsMembers()) return false;
  if (isInParty(leader)) return handBackTo(leader), false;
  if (!isAmongItsOwn()) return false;
  if (leader.empty() && !missesFriends()) return false;
  const auto first = leaderElsewhere();
  const bool isGuest = isLeader() && isInvited(first) && !isSameName(first, leader);  // if he lets it in at once
  if (first.empty() || isInParty(first) || (isGuest && c.asked > 0)) return false;
  if (c.asked > inVain && steadyMs() < s.asked[first].at + ClientAutoFlow::retryMs) return false;
  if (!GameScr::getPartyMembers().isEmpty()) {
    if (isGuest && s.asked[first].times < inVain) return false;
    s.next = steadyMs() + inviteMs;
    s.asked.erase(first);
    Service::GetCurrent()->leaveParty();
  } else if (mayAsk(first)) {
    c.asked++;
    Service::GetCurrent()->requestJoinParty(first);
  }
  return true;
}

// Who is in a party when it is locked belongs into it, also if his link is lost in that moment. It stands open while
// one of them is away, and whoever leads it then locks it again when all are back.
void keepLocked() {
  auto& s = tab<State>();
  auto& locked = companions().locked;
  const auto members = memberNames();
  const auto head = GameScr::getPartyMembers().elementAt(0);
  const bool isSettled = !head || steadyMs() > s.changedAt + 2 * leftMs;  // else who has left it may seem to be missing
  const auto before = s.names;
  if (isSettled) s.names.clear();
  s.names.insert(members.begin(), members.end());
  const bool isLocked = head && head->isLock, wasLocked = std::exchange(s.isLocked, isLocked);
  if (!head) return;
  if (isLocked && !wasLocked) locked = before;
  if (isLocked) locked.insert(members.begin(), members.end());
  const bool isInVain = steadyMs() >= s.changedAt + partedMs;  // who is still missing has left it
  std::erase_if(locked, [&](auto& name) {
    return !companions().names.contains(name) || (isInVain && !members.contains(name));  // or he was sent away
  });
  const bool isWhole = std::ranges::includes(members, locked), wasWhole = std::ranges::includes(before, locked);
  if (!isLocked && wasLocked && wasWhole) locked.clear();  // its leader has opened it
  if (!GameScr::leadsParty() || locked.size() < 2 || isLocked == isWhole || (!isWhole && !isSettled)) return;
  if (s.lock.next(createMs, std::ssize(members)) != Tries::Ask) return;
  Service::GetCurrent()->setPartyLocked(isWhole);
  if (isWhole) return;
  const auto missing = *std::ranges::find_if(locked, [&](auto& name) { return !members.contains(name); });
  InfoMe::showSystemMessage(
      text(bilingual("Nhóm mở khóa 10 phút để chờ ", "The party is open for ten minutes, for this friend: "), missing));
}

// A lost link takes its character off the map as well: who stays here without the party has left it. He isn't invited
// back before the player ticks his name again.
void noticeLeavers() {
  const auto since = steadyMs() - tab<State>().changedAt;
  if (since < leftMs || since > 2 * leftMs) return;
  const auto hasLeft = [](auto& name) { return tabOf(name) < 0 && !isInParty(name) && isInGame(name); };
  for (auto& name : tab<State>().names)
    if (hasLeft(name) && isInvited(name)) stopInviting(name), Handle::SaveSettings();
  for (auto* names : {&companions().locked, &tab<State>().names}) std::erase_if(*names, hasLeft);
}

bool isStillWith(const std::string& member) { return isInParty(member) && (tabOf(member) < 0 || isInGame(member)); }

AutoStep::Result tick() {
  auto& s = tab<State>();
  const int members = GameScr::getPartyMembers().size();
  const int before = std::exchange(s.members, members);
  const bool hasChanged = before != members;
  s.isLeaving &= members > 0;
  if (hasChanged) s.changedAt = steadyMs();
  if (hasChanged && std::max(before, members) > 1) askAgain(s);  // a party of its own ends with each change of place
  if (hasChanged && !s.isLeaving) noteCompanions();
  const bool isAwaited = members == 0 && !hasChanged && steadyMs() < s.foundedAt + createMs;
  s.isFounder &= GameScr::leadsParty() || isAwaited;
  s.isChosen &= GameScr::leadsParty() && (steadyMs() > s.chosenAt + leftMs || isStillWith(s.chosenBy));
  if (steadyMs() < s.next) return AutoStep::GoOn;
  s.next = steadyMs() + lookMs;
  notePlayed();
  if (members > 0) noticeLeavers();
  keepLocked();
  if (!returnToFriends()) leadsMembers() ? invite() : joinLeader();
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::PartyPanel, "party", tick);
}  // namespace

namespace party {
bool acceptRequest(const Party& request) {
  const auto name = Name(request.name);
  const bool isExpected = tabOf(name) >= 0 || isCompanion(name) || (isLeader() ? isInvited(name) : wantsToJoin(name));
  if (!isExpected || !hasRoom()) return false;
  Service::GetCurrent()->acceptJoinRequest(request.name);
  return true;
}

bool acceptInvitation(int inviter, const std::string& name) {
  if (isInParty(name)) return true;  // it has come in meanwhile: a "no" would part them
  const bool isExpected = GameScr::getPartyMembers().isEmpty() && (wantsToJoin(Name(name)) || isCompanion(Name(name)));
  if (!isExpected && !isSameName(leaderToJoin(), Name(name))) return false;  // nor would it ask him for a place
  Service::GetCurrent()->acceptPartyInvitation(inviter);
  return true;
}

void beFounder() {
  companions().locked.clear();
  tab<State>().isFounder = true;
  tab<State>().foundedAt = steadyMs();
  tab<State>().foundUntil = 0;
}

void leaveForGood() {
  tab<State>().isLeaving = true;
  Service::GetCurrent()->leaveParty();
}

void actAtOnce() {
  askAgain(tab<State>());
  tab<State>().next = 0;
}

void beChosen(const std::string& before) {
  auto& s = tab<State>();
  s.isChosen = !isOwnName(before);
  s.chosenBy = Name(before);
  s.chosenAt = steadyMs();
}

void waitForName() { tab<State>().next = steadyMs() + inviteMs; }
}  // namespace party
