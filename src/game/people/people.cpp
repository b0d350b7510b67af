/*
 * Looks up players and party requests by name, and updates or sorts the lists of requests,
 * friends, enemies and clan members. The getters return references, so a change made here is at
 * once the state that other users of the lists see. Lookups skip null entries, while sorting and
 * removal need lists without them.
 */
#include "game/people/people.h"

#include <algorithm>
#include <tuple>

#include "game/people/auto_accept.h"
#include "panel/GameScr.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/people.h"

namespace {
constexpr int mostRequests = 20, awaitsAnswer = 4;

struct State {
  CLAN_VIEW_STATE(TAB_FIELD)
};

// Sorts a copy and then replaces the list's content with it. Entries that compare equal keep their
// order.
template <class T, class Less>
void sort(MyVector<T>& list, Less less) {
  auto rows = list.copy();
  std::stable_sort(rows.begin(), rows.end(), less);
  list = MyVector<T>(std::move(rows));
}

void sortByType(MyVector<Friend>& list) {
  // Only the types are swapped between the sides, so higher types come first and equal types go by
  // name: 4 Zed, 3 An, 3 Bo.
  sort(list, [](auto& a, auto& b) { return std::tie(b->type, a->friendName) < std::tie(a->type, b->friendName); });
}

template <class T, class Test>
void removeFirst(MyVector<T>& list, Test test) {
  for (int i = 0; i < list.size(); i++)
    if (test(*list.elementAt(i))) return list.removeElementAt(i);
}

template <class T, class Test>
Ref<T> find(const MyVector<T>& list, Test test) {
  const auto it = std::ranges::find_if(list, [&](auto& entry) { return entry && test(*entry); });
  return it == list.end() ? nullptr : *it;
}

auto byOffice(const Member& m) { return std::tuple(m.type, m.pointClan, m.pointClanWeek, m.level); }
auto byScore(const Member& m) { return std::tuple(m.pointClanWeek, m.pointClan, m.type, m.level); }
}  // namespace

namespace GameScr {
CLAN_VIEW_STATE(TAB_DEFINE)

Ref<Char> findPlayer(const std::string& name) {
  return find(getCharsInMap(), [&](auto& c) { return c.name == name && !c.isClone; });
}

Ref<Party> findPartyRequest(const std::string& name) {
  return find(getPartyRequests(), [&](auto& request) { return request.name == name; });
}

void addPartyRequest(const Ref<Party>& request) {
  if (!request || request->name.empty()) return;
  auto& waiting = getPartyRequests();
  // Ends at size() if no request of this player is waiting. Otherwise an older request is removed
  // on acceptance, or replaced at its own index.
  int place = 0;
  while (place < waiting.size() && waiting.elementAt(place)->name != request->name) place++;
  if (acceptsByRules(*request)) return waiting.removeElementAt(place);
  if (place < waiting.size()) return waiting.setElementAt(request, place);
  // A 21st entry pushes out the one at index 0.
  waiting.addElement(request);
  while (waiting.size() > mostRequests) waiting.removeElementAt(0);
}

void removeFriendRequest(const std::string& name) {
  // A friend of the same name with another type stays in the list.
  removeFirst(getFriends(), [&](auto& f) { return f.friendName == name && f.type == awaitsAnswer; });
  removeFirst(getFriendRequests(), [&](auto& f) { return f.friendName == name; });
}

void sortFriends() { sortByType(getFriends()); }
void sortEnemies() { sortByType(getEnemies()); }

void sortClanMembers() {
  const bool isOnlineFirst = clanOnlineFirst(), isByScore = clanByScore();
  sort(getClanMembers(), [=](auto& a, auto& b) {
    if (isOnlineFirst && a->isOnline != b->isOnline) return a->isOnline;
    // With 50 weekly points and type 1 against 30 and type 3, the first member leads by score, the
    // second by office. Equal tuples go by name.
    const auto first = isByScore ? byScore(*a) : byOffice(*a), second = isByScore ? byScore(*b) : byOffice(*b);
    return first != second ? first > second : a->name < b->name;
  });
}
}  // namespace GameScr
