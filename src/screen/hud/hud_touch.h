#pragma once
// Taps on the HUD of the shown account, and the digit keys for its skills. hud_areas.h has the places of its controls;
// the fight buttons are in combat_hud.h.
namespace GameScr {
// Values of mScreen::touchedButton, the control that the pointer presses.
enum HudButton {
  JumpKey = 3,
  LeftKey,
  AttackKey,
  RightKey,
  HpKey = 10,
  MpKey,
  NextKey = 13,
  MenuKey = 15,  // the quick menu and the level badge
  AutoKey = 20,
  StepKey,
  PageKey
};

inline bool isSideMenuOpen = true;  // shows the five feature buttons in place of the fight buttons; for all accounts

bool hasScreenKeys();  // true: movement keys are shown instead of the stick
// True while a panel, the chat line or the like is open, while the map changes, and while the character is dead. The
// controls at the left, right and bottom are neither painted nor used then.
bool isHudInputBlocked();
void updateHudTouch();  // call once a tick
}  // namespace GameScr
