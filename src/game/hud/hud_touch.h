#pragma once
// The touch controls of the game screen, for those who draw them and those who press them: where each piece stands and
// what is unfolded. The buttons of a fight have a header of their own, combat_hud.h. Logical pixels of the screen; the
// switches belong to the window, not to a TAB.
#include <array>
#include <string>
#include <vector>

#include "ui/area.h"

namespace GameScr {
// The piece under the pointer, in mScreen::touchedButton: it is drawn pressed.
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
constexpr int rightHand = 156;     // what the buttons of a fight take of the width
int leftHand();                    // and the movement controls

inline bool isSideMenuOpen = true;  // the five feature buttons stand where the buttons of a fight do otherwise
inline bool isQuickMenuOpen = false;
inline bool isTrackerExpanded = true;
inline int trackerTab = 0;  // 0 tasks, 1 party

// Where their painters have put them; a row of notices that isn't shown is at -1.
inline int trackerX = 3, trackerY = 0;
inline std::array<int, 2> noticeRowX{-1, -1}, noticeRowY{-1, -1};

Area pageButton();  // swaps the two sets

// The column of switches for the automatic play, from the button upwards.
std::vector<std::string> getQuickMenuItems();
Area quickMenuButton();
Area quickMenuEntry(int index);
void onQuickMenuItem(const std::string& entry);
void openQuickMenu();  // the same as an ordinary menu, for the keys

// The tracker's arrow, its two tabs, and the box below them in which the party panel lies.
Area trackerArrow();
Area trackerTabButton(int index);
Area trackerBox(int width, int height);
bool touchPartyBox();  // true: the party panel has taken the touch

bool hasScreenKeys();  // in place of the stick
Area stepButton();     // with the stick: goes to the target

bool isHudInputBlocked();  // somebody else has the keys and taps: the controls are not drawn either
void updateHudTouch();     // one tick
void consumeTap();         // nobody after this one sees it
void clearInput();         // keys and pointer: what used them must not act twice
}  // namespace GameScr
