#pragma once
// The animation over an item in a panel of the current account, for example after an upgrade.
#include "tabs/tab.h"

class EffectCharPaint;

namespace GameScr {
void startItemEffect(int effectId);

#define ITEM_EFFECT_STATE(ROW)                                        \
  ROW(Ref<EffectCharPaint>, getItemEffect, setItemEffect, effect, {}) \
  ROW(int, getItemEffectFrame, setItemEffectFrame, frame, 0)
ITEM_EFFECT_STATE(TAB_DECLARE)
}  // namespace GameScr
