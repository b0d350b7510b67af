/*
 * Plays icon animations in the map. The add functions get a new effect from start(), which has
 * already put it among the world effects, and fill in its place or character and its length.
 * update() advances one frame at a time, decides whether the effect is over and removes it;
 * paint() draws the current frame and follows the character.
 */
#include "world/effects/ServerEffect.h"

#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/effects/EffectCharPaint.h"
#include "world/surroundings.h"
#include "world/view.h"

namespace {
constexpr int flashEffect = 120;

// Null if there is no such animation.
Ref<ServerEffect> start(int effectId) {
  auto anim = EffectCharPaint::find(effectId);
  if (!anim) return nullptr;
  auto e = make<ServerEffect>();
  e->anim = anim;
  Effect2::getWorldEffects().addElement(e);
  return e;
}

std::int64_t inSeconds(int seconds) { return mSystem::currentTimeMillis() + std::int64_t(seconds) * 1000; }
}  // namespace

void ServerEffect::addAtFacing(int effectId, int x, int y, int loops, int dir) {
  auto e = start(effectId);
  if (!e) return;
  e->x = x;
  e->y = y;
  e->loops = loops;
  e->dir = std::int8_t(dir);
}

void ServerEffect::addAt(int effectId, int x, int y, int loops) { addAtFacing(effectId, x, y, loops, 1); }

void ServerEffect::addOnChar(int effectId, const Ref<Char>& c, int loops) {
  auto e = c ? start(effectId) : Ref<ServerEffect>();
  if (!e) return;
  e->isFollowing = true;
  e->follow = c;
  e->loops = loops;
}

void ServerEffect::addOnCharTimed(int effectId, const Ref<Char>& c, int seconds) {
  auto e = c ? start(effectId) : Ref<ServerEffect>();
  if (!e) return;
  e->isFollowing = true;
  e->follow = c;
  e->endTime = inSeconds(seconds);
}

void ServerEffect::update() {
  bool isOver = false;
  const bool isPassOver = ++frameIndex >= int(anim->frames.size());
  if (endTime != 0) {
    isOver = mSystem::currentTimeMillis() > endTime;
    if (isPassOver) frameIndex = 0;
  } else if (isPassOver) {
    // With 3 loops the frames play three times; 0 and 1 both play once. After the last pass
    // frameIndex stays past the end, and paint() draws nothing.
    isOver = --loops <= 0;
    if (!isOver) frameIndex = 0;
  }
  // Checked every 11 ticks only. The player's own character needn't be in the list of the map.
  if (isFollowing && GameCanvas::gameTick % 11 == 0) {
    auto c = follow.get();
    if (!c || (!c->isOwn && !GameScr::getCharsInMap().contains(c))) isOver = true;
  }
  if (!isOver) return;
  getWorldEffects().removeElement(self(this));
  if (anim->id == flashEffect) GameCanvas::setFlashing(false);
}

void ServerEffect::paint(mGraphics& g) {
  auto c = follow.get();
  const auto scope = c ? ClientRender::Scope(&*c) : ClientRender::Scope(float(x), float(y));
  // Remembered, so that an effect whose character is gone stays where it was last painted until
  // update() ends it.
  x = scope.x;
  y = scope.y;
  if (frameIndex >= int(anim->frames.size())) return;
  const auto& f = anim->frames[std::size_t(frameIndex)];
  // Mirroring also flips the offset: a dx of 12 becomes -12.
  const int px = x + (dir == 1 ? f.dx : -f.dx), py = y + f.dy;
  if (isInWorldView(px, py))
    SmallImage::drawSmallImage(g, f.iconId, px, py, dir == 1 ? Sprite::TRANS_NONE : Sprite::TRANS_MIRROR,
                               mGraphics::CENTER);
}
