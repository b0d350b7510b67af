#pragma once
// Moves the current account's character near enough to talk to an NPC, hit a monster or pick up an item.

constexpr int talkReach = 22;
bool MoveNextTo(int x, int y, int reach = talkReach);  // true: the character was near enough; false: it has moved now
