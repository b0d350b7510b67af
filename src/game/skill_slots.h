#pragma once
// The running TAB's skill shortcuts: empty slots are empty Refs.
#include "base/array.h"

class Skill;

namespace GameScr {
using Skills = Array<Ref<Skill>>;
Skills& getKeySkills();       // 3 key slots, kept on the server as "KSkill"
Skills& getOnscreenSkills();  // 5 slots of the skill bar, "OSkill"
}  // namespace GameScr
