#pragma once
// The keys pressed last by the running TAB's player, while the server asks for a sequence of them.
#include <array>

namespace GameScr {
std::array<int, 6>& getKeySequence();  // oldest first, -1: none
void resetKeySequence();
void pushKeySequence(int key);  // tells the server too
}  // namespace GameScr
