#pragma once
// A skill with all its levels.
#include <string>

#include "base/array.h"

class Skill;

class SkillTemplate : public Object {
 public:
  enum Type { ATTACK = 1, ON_ONESELF = 2, NOT_ON_CHARS = 3, REVIVE = 4 };

  int id = 0;  // also the index of its SkillPaint
  std::string name;
  int maxPoint = 0;
  int type = 0;
  int iconId = 0;
  Array<std::string> description;  // wrapped lines
  Array<Ref<Skill>> levels;

  int getPictureId() const;  // id of the icon to draw; for most skills, it isn't iconId
};
