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

// New soft keys for the panels of the party.
void updatePartyCommands();
void updatePartyFinderCommands();

// What the automatic play answers in the player's place. The feature behind a question puts its own answer here.
struct PartyAnswers {
  bool (*acceptsInvitation)(int inviter, const std::string& name) = [](int, auto&) { return false; };
  bool (*acceptsRequest)(const Party& request) = [](auto&) { return false; };
  bool (*isOrder)(const std::string& sender, const std::string& text) = [](auto&, auto&) { return false; };  // in chat
};
inline PartyAnswers partyAnswers;
}  // namespace GameScr
