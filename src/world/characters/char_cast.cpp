// Casts: their animation, effects and sound, and the moment at which they hit. Moment::CastHits then makes the attack
// of the own character. For other players, the server has already sent the targets, and the hits are shown here.
#include <algorithm>
#include <utility>
#include <vector>

#include "base/random.h"
#include "platform/Sound.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/camera.h"
#include "world/characters/char_steps.h"
#include "world/effects/Arrow.h"
#include "world/effects/EffectCharPaint.h"
#include "world/effects/SkillPaint.h"
#include "world/effects/hits.h"
#include "world/monsters/Mob.h"

namespace {
const std::vector<SkillInfoPaint>& stepsOf(const Char& c) {
  return c.skillPaintKind == 0 ? c.skillPaint->groundSteps : c.skillPaint->airSteps;
}

// ---- The steps of a cast

void stepEffects(Char& c) {
  for (auto& e : c.castEffects)
    if (e.anim && ++e.frame >= int(e.anim->frames.size())) e = {};
}

void startEffects(Char& c, const SkillInfoPaint& s) {
  const std::array<std::array<int, 3>, 3> wanted{{{s.effect0, s.effect0Dx, s.effect0Dy},
                                                  {s.effect1, s.effect1Dx, s.effect1Dy},
                                                  {s.effect2, s.effect2Dx, s.effect2Dy}}};
  // The three effects of a step belong to the three slots of castEffects by index. Effect ids
  // count from 1, because 0 means that this step starts no effect and leaves the slot's running
  // one alone.
  for (std::size_t i = 0; i < wanted.size(); i++) {
    const auto& [effect, dx, dy] = wanted[i];
    auto& slot = c.castEffects[i];
    if (effect != 0) slot = {EffectCharPaint::find(effect - 1), 0, dx, dy};
    // An offset that is still zero is taken from the current step, so an effect that started
    // without one can get it from a later step. Once it is nonzero, it stays until the slot is
    // reset or a new effect starts.
    if (slot.dx == 0) slot.dx = dx;
    if (slot.dy == 0) slot.dy = dy;
  }
  if (auto look = s.arrowId != 0 ? Arrowpaint::find(s.arrowId - 1) : Ref<Arrowpaint>())
    c.arrow = make<Arrow>(self(&c), look, c.x + s.arrowDx, c.y + s.arrowDy);
}

void showNextStep(Char& c) {
  // Running effects advance before new ones start, so a new effect is first shown at frame 0.
  stepEffects(c);
  const auto& steps = stepsOf(c);
  // After the last step, updateSkillAnimation() gets here only while an arrow is in the air;
  // otherwise it has already ended the cast.
  if (c.skillStep >= int(steps.size())) {
    c.castFrame = -1;
    return;
  }
  const auto& step = steps[std::size_t(c.skillStep++)];
  c.castFrame = c.frame = step.frame;
  startEffects(c, step);
}

void clearCast(Char& c) {
  c.skillStep = 0;
  c.castEffects = {};
  c.castFrame = -1;
  c.isHitDone = false;
}

void endCast(Char& c) {
  clearCast(c);
  c.skillPaint = nullptr;
  c.arrow = nullptr;
  if (c.isOwn) return;
  if (TileMap::hasTileBits(c.x, c.y, TileMap::TILE_GROUND)) c.setStand();
  else c.state = Char::STATE_IDLE;
}

// True when the cast makes its attack: after about two thirds of the animation. If the cast has shot an arrow, the
// attack waits for its arrival.
bool isHitMoment(const Char& c) {
  // skillStep counts the steps already shown. With 9 steps the hit comes at min(9 - 3, 8) = 6,
  // with 2 steps at min(2, 1) = 1, and with 1 step the outer limit raises 0 to 1.
  const int length = int(stepsOf(c).size());
  return !c.isHitDone && !c.arrow && c.skillStep == std::max(1, std::min(length - length / 3, length - 1));
}

// For other players any focused character will do, because isTargetable() judges from the own
// character's point of view.
bool hasTarget(const Char& c) {
  if (c.mobFocus) return true;
  return c.isOwn ? Char::isTargetable(c.charFocus.get()) : bool(c.charFocus);
}

template <class T>
MyVector<T> existing(const std::vector<Weak<T>>& targets) {
  MyVector<T> all;
  for (auto& target : targets)
    if (auto t = target.get()) all.addElement(t);
  return all;
}

// ---- Sounds

bool isAudible(const Char& c) {
  if (c.state == Char::STATE_REMOVED || c.isInvisible) return false;
  const int x = c.getX() - GameScr::getCameraX(), y = c.getY() - GameScr::getCameraY();
  return x >= 0 && x <= GameCanvas::width && y >= 10 && y <= GameScr::viewHeight;
}

int attackSound(const Char& c, const SkillPaint& animation) {
  auto oneOf = [](std::array<int, 3> sounds) { return sounds[std::size_t(randomInt(0, 3))]; };
  switch (c.getClassId()) {
    case 0: return 19;
    case 1: return oneOf({20, 29, 30});
    case 2: return 21;
    case 3: return 22;
    case 4: return oneOf({23, 26, 33});
    case 5: return animation.effectId == 41 ? 31 : animation.effectId == 45 ? 32 : 24;
    case 6: return 25;
    default: return -1;
  }
}

void playAttackSound(const Char& c, const SkillPaint& animation) {
  if (const int id = attackSound(c, animation); id >= 0) Sound::playSound(id, c.isOwn ? 0.8f : 0.4f);
}
}  // namespace

void Char::castSkill(const Ref<SkillPaint>& animation, int kind) {
  if (!animation) return;
  if (isOwn || isAudible(*this)) playAttackSound(*this, *animation);
  setSkillPaint(animation, kind);
}

// Restarts from the first step and shows it at once, so skillStep is 1 at the next update. A null
// animation just clears the cast. An arrow that is in the air isn't removed here.
void Char::setSkillPaint(const Ref<SkillPaint>& animation, int kind) {
  clearCast(*this);
  skillPaint = animation;
  skillPaintKind = kind;
  if (animation) showNextStep(*this);
}

void updateSkillAnimation(Char& c) {
  if (!c.skillPaint) return;
  if (c.isDead()) {
    if (!c.arrow) c.setSkillPaint(nullptr, 0);  // an arrow that is in the air still arrives
    return;
  }
  if (auto m = c.mobFocus.get(); m && m->status == Mob::GONE) {
    endCast(c);
    c.mobFocus = nullptr;
    c.effectPaints.removeAllElements();
    return;
  }
  // The hit must come before the check for the end: a cast of one step has skillStep 1 at its
  // first update, which is both its moment to hit and its end.
  if (isHitMoment(c) && hasTarget(c)) c.strike();
  if (!c.arrow && c.skillStep >= int(stepsOf(c).size())) return endCast(c);
  showNextStep(c);
}

void Char::strike() {
  if (isHitDone) return;
  // Set before the attack runs, so that further calls during the same cast do nothing.
  isHitDone = true;
  if (isOwn) return runEvent(Moment::CastHits);
  if (!skillPaint || (!mobFocus && !charFocus)) return;
  // Taking the lists out of the character keeps the next cast from showing the same targets again.
  // Targets that no longer exist are left out.
  showHits(*this, existing(std::exchange(hitMobs, {})), existing(std::exchange(hitChars, {})));
}
