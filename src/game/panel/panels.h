#pragma once
// Opening and closing the panels of the running TAB's game screen, and what they show after items have changed.
#include "tabs/tab.h"

class EffectCharPaint;
class Value;

namespace GameScr {
void closeAllPanels();  // but the messages; what was staged in them goes back into the bag
void returnStagedItems();
void dropStagedItems();                    // the bag has come anew, with them in it
constexpr int softKeys = 30;               // what they need at the bottom of the screen
void setPopupSize(int width, int height);  // centred

// An animation over the item panels.
#define ITEM_EFFECT_STATE(ROW)                                        \
  ROW(Ref<EffectCharPaint>, getItemEffect, setItemEffect, effect, {}) \
  ROW(int, getItemEffectFrame, setItemEffectFrame, frame, 0)
ITEM_EFFECT_STATE(TAB_DECLARE)
void startItemEffect(int effectId);
}  // namespace GameScr
