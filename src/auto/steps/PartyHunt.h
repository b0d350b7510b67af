#pragma once
// A party hunts together: after its leader has typed "tsn", every member follows to the leader's map and zone and
// fights there; a stranger's call once its player has typed "tsn", too. The leader's program says where in a line of
// party chat that nobody sees; accounts of one player hear it at once.
#include <string>

struct Place;

namespace PartyHunt {
void Start();  // as the leader, or again after a stop
void Stop();   // the player's own wish: later lines of the leader don't begin it again
bool IsActive();
bool IsFollowing();                     // somebody else says where it hunts
void HoldPlace();                       // the leader is called away and comes back: the others stay
void TakePlace(Place place);            // the leader's player has sent it there, and the others with it
bool NeedsEntryItem(int itemTemplate);  // to get where the hunt is
bool Hear(const std::string& sender, const std::string& said);  // true: it was an order, nobody is to read it
}  // namespace PartyHunt
