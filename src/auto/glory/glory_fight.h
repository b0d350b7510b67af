#pragma once
// Fights that a fame task asks for. One step each, in every tick.
#include <set>

namespace glory {
void killMobs(int rankKind,
              bool onlyOrdinary);  // rankKind 0: elites before others, 1: chiefs; else ordinary ones alone
void duel();
void huntPlayers(const std::set<int>& spared);  // characters
}  // namespace glory
