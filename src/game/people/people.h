#pragma once
// The running TAB's lists of people, kept in order (social_state.h has the lists).
#include <string>

#include "tabs/tab.h"

class Char;
class Party;

namespace GameScr {
Ref<Char> findPlayer(const std::string& name);  // among the others on this map

void addPartyRequest(const Ref<Party>& request);  // in place of one of the same name; the oldest of more than 20 go
Ref<Party> findPartyRequest(const std::string& name);
void removeFriendRequest(const std::string& name);
void sortFriends();
void sortEnemies();

#define CLAN_VIEW_STATE(ROW)                                    \
  ROW(bool, clanOnlineFirst, setClanOnlineFirst, online, false) \
  ROW(bool, clanByScore, setClanByScore, byScore, false) /* of this week, before the office */
CLAN_VIEW_STATE(TAB_DECLARE)
void sortClanMembers();

}  // namespace GameScr
