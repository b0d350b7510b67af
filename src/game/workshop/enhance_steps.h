#pragma once
// Enhancing equipment: chance and price of the step from each level to the next.
#include <array>

struct EnhanceStep {
  int chance;  // percent
  int yen, crystals;
};
inline constexpr std::array<EnhanceStep, 9> enhanceSteps{{{60, 150000, 3},
                                                          {45, 247500, 5},
                                                          {34, 408375, 9},
                                                          {26, 673819, 4},
                                                          {20, 1111801, 7},
                                                          {15, 2056832, 10},
                                                          {11, 4010822, 5},
                                                          {8, 7420021, 7},
                                                          {6, 12243035, 9}}};

// Item templates of the purple crystals: low, middle and high.
constexpr int firstPurpleCrystal = 455, lastPurpleCrystal = 457;
// The item template of the crystals for the step from this level to the next.
constexpr int crystalForLevel(int level) { return firstPurpleCrystal + level / 3; }
