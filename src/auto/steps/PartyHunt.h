#pragma once
// A party hunts together: the leader types "tsn", and every member's character goes to the leader's map and zone,
// fights there, and follows when the leader moves on. Each "tsn" calls everybody once: a member that ends the hunt or
// begins something else stays behind until the next. The leader's program repeats the place in a line of party chat
// that nobody sees; accounts of the same window hear it at once. Members whose leader has fallen silent look for
// monsters themselves.
#include <string>

namespace PartyHunt {
void Start();        // by a leader; or by a member that has left the hunt and joins again
void Leave();        // the account is no longer in the party: it hunts on alone, until the leader of one calls it
bool HearsLeader();  // who fights in this map and zone
int LeadingTab();    // of this window, whose hunt the running TAB's follows; -1: none does
bool Hear(const std::string& sender, const std::string& said);  // true: it was an order, nobody is to read it
}  // namespace PartyHunt
