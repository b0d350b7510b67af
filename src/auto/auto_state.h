#pragma once
// The state of the current account's automatic play that the rest of the game needs. It is kept after a lost
// connection. The settings are in Preferences; Handle.h starts and ends automatic play.
#include "base/MyVector.h"
#include "tabs/tab.h"

class Auto;
class Char;
class Item;
class Mob;

namespace Handle {
// GetCurrentAuto() is null while no mode runs.
#define AUTO_STATE(ROW)                                                                                 \
  ROW(Ref<Auto>, GetCurrentAuto, SetCurrentAuto, current, {})                                           \
  ROW(int, GetAttackRangeX, SetAttackRangeX, attackRangeX, 0) /* above 0: replaces the skill's range */ \
  ROW(int, GetAttackRangeY, SetAttackRangeY, attackRangeY, 0)
AUTO_STATE(TAB_DECLARE)

MyVector<Mob>& GetTargetMobs();  // the targets of the last attack, to show its hits
MyVector<Char>& GetTargetChars();

// The running speed of all accounts, set by the chat command "s". If it is off, each character has its own speed.
inline bool RunSpeedOverrideOn = true;
inline int RunSpeedOverride = 8;  // pixels a tick
}  // namespace Handle
