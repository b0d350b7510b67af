#pragma once
// A party hunts together: the leader types "tsn", and every member's character goes to the leader's map and zone,
// fights there, and follows when the leader moves on. Each "tsn" calls everybody once: a member that ends the hunt or
// begins something else stays behind until the next. The leader's program repeats the place in a line of party chat
// that nobody sees; accounts of the same window hear it at once. Members whose leader has fallen silent look for
// monsters themselves.
#include <string>

namespace PartyHunt {
void Start();      // as the leader, or again after him
void Leave();      // its player has left the party, or was sent away: the hunt is its own from now on
bool IsCalled();   // its leader says where it fights
int LeaderHere();  // the TAB whose hunt the running TAB's follows; -1: it hunts alone, or after somebody else's account
bool Hear(const std::string& sender, const std::string& said);  // true: it was an order, nobody is to read it
}  // namespace PartyHunt
