#pragma once
// A party hunts together: when its leader has typed "tsn", every member's client goes to the leader's map and zone and
// fights there, and after him when he moves on. Each "tsn" calls everybody once: who ends it or begins something else
// stays behind until the next. The leader's program says where in a line of party chat that nobody sees; accounts of
// one player hear it at once.
#include <string>

namespace PartyHunt {
void Start();  // as the leader, or again after him
bool IsActive();
bool IsFollowing();                                             // somebody else says where it hunts
bool NeedsEntryItem(int itemTemplate);                          // to get where the hunt is
bool Hear(const std::string& sender, const std::string& said);  // true: it was an order, nobody is to read it
}  // namespace PartyHunt
