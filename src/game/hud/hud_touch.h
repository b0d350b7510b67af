#pragma once
// The touch controls of the game screen, for painting and for taps: where each one is, and what is unfolded. The fight
// buttons are in combat_hud.h. Logical pixels. The variables are the same for all accounts.
#include <array>
#include <string>
#include <vector>

#include "ui/area.h"

namespace GameScr {
// Values of mScreen::touchedButton, the control under the pointer. It is painted as pressed.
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

constexpr int moveKeySize = 34;
constexpr int fightButtonsWidth = 156;  // width of the fight buttons at the right edge
int moveControlsWidth();                // width of the movement controls at the left edge

inline bool isSideMenuOpen = true;  // shows the five feature buttons in place of the fight buttons
inline bool isQuickMenuOpen = false;
inline bool isTrackerExpanded = true;
inline int trackerTab = 0;  // 0 tasks, 1 party

// Set once a tick: the places of the tracker and of the two notices about new messages. -1: the notice isn't shown.
inline int trackerX = 3, trackerY = 0;
inline std::array<int, 2> noticeRowX{-1, -1}, noticeRowY{-1, -1};

Area pageButton();  // switches between the fight buttons and the feature buttons

// The quick menu: a column of switches for automatic play above its button.
std::vector<std::string> getQuickMenuItems();
Area quickMenuButton();
Area quickMenuEntry(int index);
void onQuickMenuItem(const std::string& entry);
void openQuickMenu();  // shows the same entries as an ordinary menu, for use by keys

// The tracker's arrow, its two tabs, and the box below them with the tasks or the party.
Area trackerArrow();
Area trackerTabButton(int index);
Area trackerBox(int width, int height);
bool touchPartyBox();  // true: the party list has used the tap

bool hasScreenKeys();  // movement keys are shown instead of the stick
Area stepButton();     // shown with the stick; walks to the target

bool isHudInputBlocked();  // something covers the HUD; its controls are then neither painted nor used
void updateHudTouch();     // call once a tick
void consumeTap();         // clears a tap that was used, so that nothing else reacts to it
void clearInput();         // clears all keys and the pointer, so that they don't act twice
}  // namespace GameScr
