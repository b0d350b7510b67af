#pragma once
#include <array>

class SkillTemplate;

// True if it makes sense to cast the skill on the character now. Hiding makes no sense while the character has enough
// HP, and neither does summoning a clone that is already on the map or that the player controls.
bool IsOfUse(const SkillTemplate& skill);

int countAffordableSkillLevels();  // how many skill points the setting "Cộng Kỹ Năng" would spend now

// New skill points can go automatically into the skill that is learned at one of these levels.
// Preferences::autoSkillMode is the index of that level.
constexpr std::array<int, 12> autoSkillLevels{10, 15, 20, 25, 30, 35, 40, 45, 50, 70, 80, 100};
