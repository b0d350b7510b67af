#pragma once
// The last keys that the player has pressed while the server asks for a sequence of keys. Of the current account.
#include <array>

namespace GameScr {
std::array<int, 6>& getKeySequence();  // oldest first, -1: none
void resetKeySequence();
void pushKeySequence(int key);  // also sends the key to the server
}  // namespace GameScr
