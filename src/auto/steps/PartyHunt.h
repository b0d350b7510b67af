#pragma once
// A party hunts together: when its leader has typed "tsn", every member's client goes to the leader's map and zone and
// fights there, and after him when he moves on. Each "tsn" calls everybody once: who ends it or begins something else
// stays behind until the next. The leader's program says where in a line of party chat that nobody sees, again and
// again; accounts of one player hear it at once. Whose leader has fallen silent looks for monsters itself.
#include <string>

namespace PartyHunt {
void Start();      // as the leader, or again after him
void Leave();      // its player has left the party, or was sent away: the hunt is its own from now on
bool IsCalled();   // its leader says where it fights
int LeaderHere();  // the TAB whose hunt the running TAB's follows; -1: it hunts alone, or after somebody else's account
bool Hear(const std::string& sender, const std::string& said);  // true: it was an order, nobody is to read it
}  // namespace PartyHunt
