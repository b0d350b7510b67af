#pragma once
// The lists of people, parties, duels and clan beasts of the current account. The lists of party members, clan members,
// friends and enemies are emptied whenever the account returns to the start screen. The others are kept while the
// account reconnects.
#include "base/MyVector.h"

class Clan_ThanThu;
class Friend;
class Member;
class Party;

namespace GameScr {
MyVector<Party>& getPartyMembers();   // entry 0 is the leader
MyVector<Party>& getPartyRequests();  // at most 20
MyVector<Party>& getPartySearchList();
MyVector<Member>& getClanMembers();
MyVector<Clan_ThanThu>& getClanBeasts();
MyVector<Friend>& getFriends();
MyVector<Friend>& getFriendRequests();
MyVector<Friend>& getEnemies();
MyVector<Object>& getVersusList();  // duels (DunItem) or ranked players (Ranked), whichever the server has sent last
}  // namespace GameScr
