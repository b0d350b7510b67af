#pragma once
// Fights that a fame task asks for. One step each, in every tick.
#include <set>

namespace glory {
// rankKind 0: elites before others, 1: chiefs; else ordinary ones alone. False: no monster here is of its level.
bool killMobs(int rankKind, bool onlyOrdinary);
void duel();
void huntPlayers(const std::set<int>& spared);  // characters
}  // namespace glory
