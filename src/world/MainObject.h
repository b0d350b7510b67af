#pragma once
// Base of characters and monsters: the effect animations that the server starts on them.
#include <cstdint>

#include "base/MyVector.h"
#include "base/array.h"
#include "world/Moving.h"

class DataSkillEff;
class mGraphics;

class MainObject : public Object, public Moving {
 public:
  MyVector<DataSkillEff> effectAnims;

  virtual void setEffectParts(const Array<int>&) {}  // ids of ten costumes; only characters wear them

  // durationMs: -1 without end, 0 once. If the effect runs already, this changes its duration.
  void addEffect(int effectId, std::int64_t durationMs, int pauseMs, bool overHead);
  void updateEffects(int actorKind, int state);  // actorKind: 0 character, 1 monster
  void paintEffectsBack(mGraphics& g, int x, int y, int height);
  void paintEffectsFront(mGraphics& g, int x, int y, int height);
  int getEffectBaseHeight() const { return 0; }
};
