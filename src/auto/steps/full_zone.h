#pragma once
// Decides how long a character waits for a full zone.

// Call it in each tick in which the character wants to go to this zone. False: the character has waited for 20 s, so it
// should fight where it is. Every two minutes it is worth waiting again.
bool isWorthWaitingFor(int map, int zone);
