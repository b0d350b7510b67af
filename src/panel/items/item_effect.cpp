/*
 * Starts an animation by storing the effect found for the id and setting its frame to 0.
 */
#include "panel/items/item_effect.h"

#include "world/effects/EffectCharPaint.h"

namespace {
struct State {
  ITEM_EFFECT_STATE(TAB_FIELD)
};
}  // namespace

namespace GameScr {
ITEM_EFFECT_STATE(TAB_DEFINE)

void startItemEffect(int effectId) {
  setItemEffect(EffectCharPaint::find(effectId));
  setItemEffectFrame(0);
}
}  // namespace GameScr
