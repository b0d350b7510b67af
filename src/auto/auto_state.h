#pragma once
// What the automatic play of the running TAB is doing, as the rest of the game sees it. It outlives a lost connection.
// Its options are in the TAB's Preferences; Handle.h begins and ends it.
#include "base/MyVector.h"
#include "tabs/tab.h"

class Auto;
class Char;
class Item;
class Mob;

namespace Handle {
// No mode: the player plays, and the character looks after itself.
#define AUTO_STATE(ROW)                                                                              \
  ROW(Ref<Auto>, GetCurrentAuto, SetCurrentAuto, current, {})                                        \
  ROW(int, GetAttackRangeX, SetAttackRangeX, attackRangeX, 0) /* above 0: in place of the skill's */ \
  ROW(int, GetAttackRangeY, SetAttackRangeY, attackRangeY, 0)
AUTO_STATE(TAB_DECLARE)

MyVector<Mob>& GetTargetMobs();  // of the next attack request
MyVector<Char>& GetTargetChars();

inline bool RunSpeedOverrideOn = true;
inline int RunSpeedOverride = 8;
}  // namespace Handle
