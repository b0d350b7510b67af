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
  // By template id, shared by all accounts on a server.
  static inline Array<Ref<EffectTemplate>> templates;

  Effect(int templateId, int startTime, int durationMs, int param);  // throws for an unknown template

  Ref<EffectTemplate> template_;
  int startTime = 0;  // in seconds, on the clock of mSystem::currentTimeMillis()
  int duration = 0;   // seconds
  int param = 0;

  int secondsLeft() const;
  bool isOver() const { return secondsLeft() < 0; }  // needed because servers don't always announce the end
};
