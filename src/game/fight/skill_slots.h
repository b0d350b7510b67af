#pragma once
// The running TAB's skill shortcuts: empty slots are empty Refs. The server keeps them as records of one byte a slot,
// the id of the skill's template or -1.
#include "base/array.h"
#include "platform/myReader.h"

class Skill;
class SkillTemplate;

namespace GameScr {
using Skills = Array<Ref<Skill>>;
Skills& getKeySkills();       // 3 key slots, "KSkill"
Skills& getOnscreenSkills();  // 5 slots of the skill bar, "OSkill"

// Which slot a learned skill goes to: the parameter of the slot menus' commands (11120 bar, 11121 keys).
struct SkillSlot : Object {
  SkillSlot(Ref<Skill> skill, int slot) : skill(std::move(skill)), slot(slot) {}
  Ref<Skill> skill;
  int slot;
};
void showOnscreenSlotMenu(const Ref<SkillTemplate>& t);
void showKeySlotMenu(const Ref<SkillTemplate>& t);

void requestSkillLayouts();
void loadKeySkills(const Bytes& record);  // an empty record: the first skills, which are then stored
void loadOnscreenSkills(const Bytes& record);
void loadCurrentSkill(const Bytes& record);
void saveKeySkills();
void saveOnscreenSkills();

bool fitsShortcut(const Skill& skill);
bool isBlow(const Skill& skill);  // it strikes others: only such a one is ever taken in hand
void sortSkillsByTemplate();      // the skills for shortcuts
void renewSkills();               // after the skills were read again: each level is an object of its own
void addSkillShortcut(const Ref<Skill>& skill);
}  // namespace GameScr
