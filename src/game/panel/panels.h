#pragma once
// Closes the panels of the current account's game screen, and plays animations over item panels.
#include "tabs/tab.h"

class EffectCharPaint;
class Value;

namespace GameScr {
void closeAllPanels();  // except the messages; items that were put into a panel return to the bag
void closePlacePanels();  // after a map change: closes shops, trade, zones and so on
void returnStagedItems();
void dropStagedItems();                    // forgets them: the server has sent the bag again, with them in it

// An animation over the item panels.
#define ITEM_EFFECT_STATE(ROW)                                        \
  ROW(Ref<EffectCharPaint>, getItemEffect, setItemEffect, effect, {}) \
  ROW(int, getItemEffectFrame, setItemEffectFrame, frame, 0)
ITEM_EFFECT_STATE(TAB_DECLARE)
void startItemEffect(int effectId);
}  // namespace GameScr
