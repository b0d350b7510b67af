#pragma once
// The slots for skills on keys and on the skill bar, for the current account. An empty slot is an empty Ref. The server
// saves the slots, one byte for each: the template id of the skill, or -1.
#include "base/array.h"
#include "platform/myReader.h"

class Skill;
class SkillTemplate;

namespace GameScr {
using Skills = Array<Ref<Skill>>;
Skills& getKeySkills();                 // the 3 slots for keys; the server saves them as "KSkill"
Skills& getOnscreenSkills();            // the 5 slots of the skill bar; the server saves them as "OSkill"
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
void loadKeySkills(const Bytes& record);  // empty record: puts the first skills into the slots and saves them
void loadOnscreenSkills(const Bytes& record);
void loadCurrentSkill(const Bytes& record);
void saveKeySkills();
void saveOnscreenSkills();

bool fitsShortcut(const Skill& skill);
// Using an attack skill selects it. Other skills are cast without being selected.
bool isAttackSkill(const Skill& skill);
void sortSkillsByTemplate();  // sorts Char::shortcutSkills by template id
void renewSkills();           // call when the skills were read again; otherwise the slots keep the old objects
void addSkillShortcut(const Ref<Skill>& skill);
}  // namespace GameScr
