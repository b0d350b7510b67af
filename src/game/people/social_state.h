#pragma once
// The lists of people: party, clan, friends and enemies. Of the current account; reset when it returns to the login.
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
