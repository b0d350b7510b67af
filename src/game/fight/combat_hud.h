#pragma once
// The nine round buttons of a fight. The player drags them as one block to where the thumb is; each TAB keeps its
// place.
#include <array>

#include "ui/area.h"

namespace GameScr {
enum CombatButton {
  AttackButton,
  SkillButton1,
  SkillButton4 = 4,
  HpButton,
  MpButton,
  NextButton,
  AutoButton,
  CombatButtons
};

struct CombatHud {
  std::array<Area, CombatButtons> buttons;
  Area bounds;  // of all, with a margin of 5
};
const CombatHud& layoutCombatHud();    // where they stand now
int hitCombatHudButton(int x, int y);  // -1: none, or one that is still to be earned
bool isCombatButtonUsable(int button);
bool isCombatHudActive();   // shown, and nobody else has the pointer
bool isCombatHudPressed();  // the present press began on them
bool dragCombatHud();       // one tick of the pointer; true: it belongs to the buttons
void onCombatHudButton(int button, float heldSeconds);
}  // namespace GameScr
