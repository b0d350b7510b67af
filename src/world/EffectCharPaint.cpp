/*
 * Finds icon animations by number and a run's current icon.
 */
#include "world/EffectCharPaint.h"

#include "game/game_data.h"

Ref<EffectCharPaint> EffectCharPaint::find(int number) {
  auto& table = GameScr::effectPaints;
  return number >= 0 && number < table.size() ? table[number] : Ref<EffectCharPaint>();
}

// Gives -1 without an animation or when frameIndex is outside its frames.
int EffectPaint::getIconId() const {
  const bool isFrame = anim && frameIndex >= 0 && frameIndex < int(anim->frames.size());
  return isFrame ? anim->frames[std::size_t(frameIndex)].iconId : -1;
}
