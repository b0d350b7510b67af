/*
 * Holds the lists of people for each tab and hands them out by reference, so callers change the
 * stored list itself. A reference belongs to the tab that was current at the call; fetch it again
 * after a change of tab instead of keeping it.
 */
#include "world/people.h"

#include "tabs/tab.h"

namespace {
struct State {
  MyVector<Party> members, requests, found;
  MyVector<Member> clan;
  MyVector<Clan_ThanThu> beasts;
  MyVector<Friend> friends, friendRequests, enemies;
  MyVector<Object> versus;
};
}  // namespace

namespace GameScr {
MyVector<Party>& getPartyMembers() { return tab<State>().members; }
MyVector<Party>& getPartyRequests() { return tab<State>().requests; }
MyVector<Party>& getPartySearchList() { return tab<State>().found; }
MyVector<Member>& getClanMembers() { return tab<State>().clan; }
MyVector<Clan_ThanThu>& getClanBeasts() { return tab<State>().beasts; }
MyVector<Friend>& getFriends() { return tab<State>().friends; }
MyVector<Friend>& getFriendRequests() { return tab<State>().friendRequests; }
MyVector<Friend>& getEnemies() { return tab<State>().enemies; }
MyVector<Object>& getVersusList() { return tab<State>().versus; }
}  // namespace GameScr
