#pragma once
// A buff, debuff or state that the server puts on a character for a time.
#include <cstdint>
#include <string>

#include "base/array.h"

class EffectTemplate : public Object {
 public:
  int id = 0;
  int type = 0;
  int iconId = 0;
  std::string name;
};

class Effect : public Object {
 public:
  // The game data of all TABs, by template id; replaced as a whole.
  static inline Array<Ref<EffectTemplate>> templates;

  Effect(int templateId, int startTime, int durationMs, int param);  // throws for an unknown template

  Ref<EffectTemplate> template_;
  int startTime = 0;  // seconds
  int duration = 0;   // seconds
  int param = 0;

  int secondsLeft() const;
  bool isOver() const { return secondsLeft() < 0; }  // its end may never be told
};
