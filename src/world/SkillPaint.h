#pragma once
// How a skill looks on who casts it: body frames with effects and a missile.
#include <vector>

#include "base/ref.h"

// Effects and arrows are counted from 1, 0 is none. Their places are relative to the caster.
struct SkillInfoPaint {
  int frame = 0;
  int effect0 = 0, effect0Dx = 0, effect0Dy = 0;
  int effect1 = 0, effect1Dx = 0, effect1Dy = 0;
  int effect2 = 0, effect2Dx = 0, effect2Dy = 0;
  int arrowId = 0, arrowDx = 0, arrowDy = 0;
};

class SkillPaint : public Object {
 public:
  int id = 0;
  int effectId = 0;  // on each target, counted from 1
  int extra = 0;
  std::vector<SkillInfoPaint> groundSteps, airSteps;

  static Ref<SkillPaint> find(int skillTemplateId);  // null outside the table
};
