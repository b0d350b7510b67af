#pragma once
// What characters and monsters have in common: the effect animations that the server starts on them.
#include <cstdint>

#include "base/MyVector.h"
#include "base/array.h"

class DataSkillEff;
class mGraphics;

class MainObject : public Object {
 public:
  MyVector<DataSkillEff> effectAnims;

  virtual void setEffectParts(const Array<int>&) {}  // ten costume effects; only characters wear them

  // durationMs: -1 endless, 0 once. An effect that runs already is only renewed.
  void addEffect(int effectId, std::int64_t durationMs, int pauseMs, bool overHead);
  void updateEffects(int actorKind, int state);  // kind 0: a character, 1: a monster
  void paintEffectsBack(mGraphics& g, int x, int y, int height);
  void paintEffectsFront(mGraphics& g, int x, int y, int height);
  int getEffectBaseHeight() const { return 0; }
};
