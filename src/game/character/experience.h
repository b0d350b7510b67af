#pragma once
// Converts experience into levels and back, with the table of the game data.
#include <cstdint>

namespace GameScr {
struct LevelProgress {
  int level = 0;
  std::int64_t exp = 0;  // gained since that level began
};
LevelProgress levelFromExp(std::int64_t totalExp);
std::int64_t totalExpToLevel(int level);  // needed to complete this level and all before it
void setOwnExp(std::int64_t totalExp, bool setLevel);
}  // namespace GameScr
