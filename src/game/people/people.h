#pragma once
// Finds players in this map, and finds, adds, removes and sorts entries in the lists of world/people.h. For the current
// account.
#include <string>

#include "tabs/tab.h"

class Char;
class Party;

namespace GameScr {
Ref<Char> findPlayer(const std::string& name);  // another player in this map, or null

// Accepts the request if the player's rules or automatic play allow it. Otherwise adds it to the list, in place of an
// older request of the same player. The list keeps only the newest 20 requests.
void addPartyRequest(const Ref<Party>& request);
Ref<Party> findPartyRequest(const std::string& name);
void removeFriendRequest(const std::string& name);
void sortFriends();
void sortEnemies();

// clanOnlineFirst: the lists of clan members, friends and enemies show only online players.
#define CLAN_VIEW_STATE(ROW)                                    \
  ROW(bool, clanOnlineFirst, setClanOnlineFirst, online, false) \
  ROW(bool, clanByScore, setClanByScore, byScore, false) /* sorts by this week's points, not by office */
CLAN_VIEW_STATE(TAB_DECLARE)
void sortClanMembers();

}  // namespace GameScr
