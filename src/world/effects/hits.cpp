/*
 * Turns an attack into one EffectPaint for each target, kept in the attacker's effectPaints.
 * showHits replaces that list and links the targets with lightning; stepHits then starts the
 * flinch of each target at its first step and advances the animation until the entry is removed.
 */
#include "world/effects/hits.h"

#include <vector>

#include "world/characters/Char.h"
#include "world/effects/EffectCharPaint.h"
#include "world/effects/Lightning.h"
#include "world/effects/SkillPaint.h"
#include "world/effects/hit_effects.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int maxLinked = 7;  // the most targets that lightning links
constexpr int hitPoseTicks = 4;

void startFlinch(Char& attacker, EffectPaint& hit) {
  if (auto m = hit.mob.get()) {
    m->startHurt();
    m->hurtBy = self(&attacker);
    if (!MobId::sinks(m->templateId)) GameScr::startHitSplash(m->getX(), m->getY() - m->height / 2, attacker.dir);
  } else if (auto c = hit.target.get()) {
    // A character with a negative id gets the splash but no flash or hit animation.
    if (c->charId >= 0) {
      c->hitFlash = hitPoseTicks;
      c->playCharEffectA(AnimationId::hit);
    }
    GameScr::startHitSplash(c->getX(), c->getY() - c->height / 2, attacker.dir);
  }
}
}  // namespace

void showHits(Char& attacker, const MyVector<Mob>& mobs, const MyVector<Char>& chars) {
  // The skill contains the index + 1. Without an animation the targets still flinch, since
  // stepHits does that before it removes the entry.
  const auto anim = attacker.skillPaint ? EffectCharPaint::find(attacker.skillPaint->effectId - 1) : nullptr;
  std::vector<EPosition> places;
  attacker.effectPaints.removeAllElements();
  auto add = [&](auto& targets, auto link) {
    for (auto& t : targets) {
      if (!t) continue;
      auto hit = make<EffectPaint>();
      hit->anim = anim;
      (*hit).*link = t;
      attacker.effectPaints.addElement(hit);
      if (int(places.size()) < maxLinked) places.push_back({t->getX(), t->getY()});
    }
  };
  add(mobs, &EffectPaint::mob);
  add(chars, &EffectPaint::target);
  if (places.size() < 2) return;
  // The lightning starts at the first target, not at the attacker, so seven places give one source
  // and six ends.
  const auto source = places.front();
  places.erase(places.begin());
  Lightning::spawn(std::move(places), source, true, attacker.getClassColor());
}

void stepHits(Char& c) {
  for (int i = 0; i < c.effectPaints.size();) {
    auto hit = c.effectPaints.elementAt(i);
    const bool isFirst = !hit->started;
    hit->started = true;
    if (isFirst) startFlinch(c, *hit);
    else hit->frameIndex++;
    // After a removal the next entry moves to index i, so i must stay. Three frames last three
    // calls, and the fourth removes the entry.
    if (!hit->anim || hit->frameIndex >= int(hit->anim->frames.size())) c.effectPaints.removeElementAt(i);
    else i++;
  }
}
