#pragma once
// Two time limits that tell whether a press belongs to the one before it. Main thread, for the shown account.
#include <cstdint>

namespace GameCanvas {
constexpr int quickMs = 350;  // a press within this time belongs to the one before: a double click, letters of one word
constexpr int restMs = 1000;  // after this time a press is a new decision; longer than the time between two attacks

bool isRepeatedClick();  // this click is the second of a double click, or a later one
bool isPauseOver(std::int64_t since);
// Call it when a panel has opened or closed without a key press. What is on top then ignores Enter until no key has
// been pressed for restMs; otherwise it could take an Enter that was meant for the screen before.
void awaitRest();
}  // namespace GameCanvas
