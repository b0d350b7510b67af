/*
 * Runs the effect animations of one actor. addEffect starts one or renews the one with the same
 * id, updateEffects advances them and drops what has finished, and the back and front halves are
 * painted separately, so that the actor can be drawn in between.
 */
#include "world/MainObject.h"

#include "platform/mSystem.h"
#include "world/effects/DataSkillEff.h"

namespace {
constexpr int overHeadGap = 4;
}

void MainObject::addEffect(int effectId, std::int64_t durationMs, int pauseMs, bool overHead) {
  for (auto& e : effectAnims) {
    if (e->effectId != effectId) continue;
    e->pauseMs = pauseMs;
    e->overHead = overHead;
    e->endTime = mSystem::currentTimeMillis() + durationMs;
    // It may have finished already; left set, the next updateEffects() would remove it.
    e->finished = false;
    e->setPlayMode(durationMs);
    return;
  }
  effectAnims.addElement(make<DataSkillEff>(effectId, durationMs, pauseMs, overHead));
}

void MainObject::updateEffects(int actorKind, int state) {
  if (effectAnims.isEmpty()) return;
  // After a removal the next element moves into place i, so i stays.
  for (int i = 0; i < effectAnims.size();) {
    auto e = effectAnims.elementAt(i);
    e->update();
    if (e->finished) effectAnims.removeElementAt(i);
    else i++;
  }
  const bool isGone = actorKind == 0 ? state == 14 : state == 0;
  if (isGone) effectAnims.removeAllElements();
}

void MainObject::paintEffectsBack(mGraphics& g, int x, int y, int height) {
  for (auto& e : effectAnims) e->paintBack(g, x, e->overHead ? y + height + overHeadGap : y);
}

void MainObject::paintEffectsFront(mGraphics& g, int x, int y, int height) {
  for (auto& e : effectAnims) e->paintFront(g, x, e->overHead ? y + height + overHeadGap : y);
}
