#pragma once
// A character class and its skills.
#include <string>

#include "base/array.h"

class SkillTemplate;

class NClass : public Object {
 public:
  int classId = 0;  // 0-6
  std::string name;
  Array<Ref<SkillTemplate>> skillTemplates;
};
