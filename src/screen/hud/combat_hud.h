#pragma once
// The nine round buttons for fighting. After holding one for three seconds, the player can drag all of them to another
// place, which is saved for each account.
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
  Area bounds;  // around all buttons, with a margin of 5
};
const CombatHud& layoutCombatHud();    // computes where the buttons are
int hitCombatHudButton(int x, int y);  // -1: no button, or one that can't be used yet
bool isCombatButtonUsable(int button);
bool isCombatHudActive();   // the buttons are shown and can be pressed now
bool isCombatHudPressed();  // the current press began on the buttons or between them
bool dragCombatHud();       // handles presses and drags, once a tick; true: the pointer was used
void onCombatHudButton(int button, float heldSeconds);
}  // namespace GameScr
