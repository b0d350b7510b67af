#pragma once
// The two pauses that tell for whom a press is. Main thread, the TAB on screen.
#include <cstdint>

namespace GameCanvas {
constexpr int quickMs = 350;  // what follows sooner goes on with the same: a double click, the letters of a word
constexpr int restMs = 1000;  // longer than between two blows of a fight, or the last letter of a line and its Enter

bool isRepeatedClick();  // the second of a double click, or a later one of a quick series
bool hasRested(std::int64_t since);
void awaitRest();  // what lies on top now has come by itself: it hears no Enter until the keys have rested
}  // namespace GameCanvas
