#pragma once
// Group hunt: the leader of a party types "tsn", and the characters of all members go to the leader's map and zone,
// fight there, and follow when the leader moves on. A member that is doing tasks joins when these are done. A
// member that ends the hunt or starts one of its own stays behind until the next "tsn".
// The leader's program repeats the place every few seconds in a line of party chat that isn't shown. Accounts of the
// same window get it directly. Members that haven't heard from the leader for 30 s may change the zone.
#include <string>

namespace PartyHunt {
void Start();         // the leader starts the hunt, or a member joins it again
void Leave();         // call when the account leaves the party: it hunts on alone until another "tsn"
void Stop();          // call when the player ends automatic play: the account doesn't join before the next "tsn"
bool IsWithLeader();  // true: the character is where the leader hunts, as told in the last 30 s
int FindLeaderTab();  // the account of this window whose hunt the current one follows; -1: none
// Handles a line of party chat if it is a hunt order. True: it was one, so don't show it as chat.
bool HandleOrder(const std::string& sender, const std::string& said);
}  // namespace PartyHunt
