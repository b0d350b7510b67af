/*
 * Finds an animation by its index in the shared table and starts the loading of its icons.
 */
#include "world/effects/EffectCharPaint.h"

#include "world/SmallImage.h"
#include "world/game_tables.h"

Ref<EffectCharPaint> EffectCharPaint::find(int number) {
  auto& table = GameScr::effectPaints;
  if (number < 0 || number >= table.size() || !table[number]) return nullptr;
  for (auto& f : table[number]->frames) SmallImage::isReady(f.iconId);  // starts loading all frames together
  return table[number];
}

// Gives -1 without an animation or once frameIndex has passed the last frame.
int EffectPaint::getIconId() const {
  const bool isFrame = anim && frameIndex >= 0 && frameIndex < int(anim->frames.size());
  return isFrame ? anim->frames[std::size_t(frameIndex)].iconId : -1;
}
