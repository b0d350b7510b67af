#pragma once
// The animation of a skill: frames of the caster's body, with effects and a projectile.
#include <vector>

#include "base/ref.h"

// Numbers of effects and arrows start at 1; 0 is none. Positions are relative to the caster.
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
  int effectId = 0;  // number of the effect on each target; starts at 1
  int extra = 0;     // not used
  std::vector<SkillInfoPaint> groundSteps, airSteps;

  static Ref<SkillPaint> find(int skillTemplateId);  // null if there is none
};
