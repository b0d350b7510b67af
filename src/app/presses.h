#pragma once
// For whom a press is. Main thread, the TAB on screen.
#include <cstdint>

#include "app/questions.h"  // restMs: the other pause

namespace GameCanvas {
constexpr int quickMs = 400;         // what follows sooner goes on with the same: a double click, the letters of a word
bool isRepeatedClick();              // the second of a double click, or a later one of a quick series
bool hasRested(std::int64_t since);  // for restMs
}  // namespace GameCanvas
