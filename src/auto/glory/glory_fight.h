#pragma once
// Fights for fame tasks. Each function does one step, so call it in each tick.
#include <set>

#include "base/ref.h"

class Char;

namespace glory {
// rankKind 0: elites first; 1: chiefs first; otherwise only ordinary monsters. False: no monster here is of a suitable
// level.
bool killMobs(int rankKind, bool onlyOrdinary);
void strike(const Ref<Char>& player);  // attacks the player if that is allowed here
void duel();
void huntPlayers(const std::set<int>& spared);  // spared: character ids
}  // namespace glory
