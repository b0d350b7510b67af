#pragma once
// The skill shortcuts of the current account. An empty slot is an empty Ref. The server saves them, one byte for each
// slot: the template id of the skill, or -1.
#include "base/array.h"
#include "platform/myReader.h"

class Skill;
class SkillTemplate;

namespace GameScr {
using Skills = Array<Ref<Skill>>;
Skills& getKeySkills();                 // 3 key slots, "KSkill"
Skills& getOnscreenSkills();            // 5 slots of the skill bar, "OSkill"
Ref<Skill> getOnscreenSkill(int slot);  // null if the slot is empty or there is no such slot

// Parameter of the commands in the slot menus: the skill, and the slot to put it in.
struct SkillSlot : Object {
  SkillSlot(Ref<Skill> skill, int slot) : skill(std::move(skill)), slot(slot) {}
  Ref<Skill> skill;
  int slot;
};
void showOnscreenSlotMenu(const Ref<SkillTemplate>& t);
void showKeySlotMenu(const Ref<SkillTemplate>& t);

void requestSkillLayouts();
void loadKeySkills(const Bytes& record);  // empty: puts the first skills there and saves them
void loadOnscreenSkills(const Bytes& record);
void loadCurrentSkill(const Bytes& record);
void saveKeySkills();
void saveOnscreenSkills();

bool fitsShortcut(const Skill& skill);
// True if using the skill selects it for further attacks. Other skills are cast once and never selected.
bool isAttackSkill(const Skill& skill);
void sortSkillsByTemplate();  // sorts Char::shortcutSkills
void renewSkills();           // call when the skills were read again, because the slots still have the old objects
void addSkillShortcut(const Ref<Skill>& skill);
}  // namespace GameScr
