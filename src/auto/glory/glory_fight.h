#pragma once
// Fights for fame tasks. Each function does one step, so call it in each tick.
#include <set>

#include "base/ref.h"

class Char;

namespace glory {
// Attacks a monster whose level is near the character's. rankKind 0 prefers elites, 1 chiefs; any other value, or
// onlyOrdinary, chooses only ordinary monsters. False: this map has no monster of such a level.
bool killMobs(int rankKind, bool onlyOrdinary);
void strike(const Ref<Char>& player);           // attacks the player if that is allowed here
void duel();                                    // attacks the first player in the map who may be attacked
void huntPlayers(const std::set<int>& spared);  // spared: ids of characters not to attack
}  // namespace glory
