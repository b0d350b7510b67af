#pragma once
// Fights that a fame task asks for. One step each, in every tick.
#include <set>

#include "base/ref.h"

class Char;

namespace glory {
// rankKind 0: elites before others, 1: chiefs; else ordinary ones alone. False: no monster here is of its level.
bool killMobs(int rankKind, bool onlyOrdinary);
void strike(const Ref<Char>& player);  // where it may be fought
void duel();
void huntPlayers(const std::set<int>& spared);  // characters
}  // namespace glory
