/*
 * Keeps the skills on the keys and on the skill bar, and turns them into records of template ids
 * for the server and back. Loading looks the ids up in Char::shortcutSkills, so that list must be
 * filled before a record is loaded. The slot menus, the loading of an empty record and
 * addSkillShortcut() change slots and save them at once. Both sets of slots belong to the tab, so
 * each account has its own.
 */
#include "game/fight/skill_slots.h"

#include <algorithm>

#include "base/text.h"
#include "game/fight/digit_keys.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"

namespace {
constexpr int keySlots = 3, barSlots = 5;

struct State {
  GameScr::Skills key = GameScr::Skills(keySlots);
  GameScr::Skills onscreen = GameScr::Skills(barSlots);
};

Ref<Skill> shortcutOf(int templateId) {
  for (auto& skill : Char::ownChar()->shortcutSkills)
    if (skill && skill->template_->id == templateId) return skill;
  return nullptr;
}

// The position of a byte is the number of its slot. A template id must fit into a signed byte, and
// -1 stays where a slot is empty.
void save(const char* record, const GameScr::Skills& slots) {
  Bytes ids(slots.size(), -1);
  for (int i = 0; i < slots.size(); i++)
    if (slots[i]) ids[i] = std::int8_t(slots[i]->template_->id);
  Service::GetCurrent()->saveRMS(record, ids, !Char::ownChar()->isMainBody);
}

// False if there was no record; then the slots contain the first skills.
bool load(GameScr::Skills& slots, const Bytes& record) {
  std::ranges::fill(slots, nullptr);
  const auto& skills = Char::ownChar()->shortcutSkills;
  // A record may be shorter than the slots: with 3 bytes for 5 slots, the last two become empty. A
  // slot also becomes empty if the character has no shortcut skill with the saved id.
  for (int i = 0; i < slots.size(); i++)
    slots[i] = record.empty() ? skills.elementAt(i) : i < record.size() ? shortcutOf(record[i]) : nullptr;
  return !record.empty();
}

// A skill that has a slot already isn't added twice. If no slot is free, the skill is left out and
// the slots stay as they are.
void putInFree(GameScr::Skills& slots, const Ref<Skill>& skill) {
  if (std::ranges::find(slots, skill) != slots.end()) return;
  auto free = std::ranges::find_if(slots, [](auto& s) { return !s; });
  if (free != slots.end()) *free = skill;
}

Ref<Command> slotCommand(const std::string& caption, Action run, const Ref<Skill>& skill, int slot) {
  return make<Command>(caption, std::move(run), make<GameScr::SkillSlot>(skill, slot));
}

// Runs when the player picks a slot in a menu. It replaces what was in that slot but doesn't clear
// other slots, so one skill can be in several.
template <GameScr::Skills& (*slots)(), void (*save)()>
void assign(const Value& param) {
  const auto chosen = param.object<GameScr::SkillSlot>();
  if (!chosen || !chosen->skill) return;
  slots()[chosen->slot] = chosen->skill;
  save();
}
constexpr auto assignToBar = assign<GameScr::getOnscreenSkills, GameScr::saveOnscreenSkills>;
constexpr auto assignToKeys = assign<GameScr::getKeySkills, GameScr::saveKeySkills>;
}  // namespace

namespace GameScr {
Skills& getKeySkills() { return tab<State>().key; }
Skills& getOnscreenSkills() { return tab<State>().onscreen; }
Ref<Skill> getOnscreenSkill(int slot) {
  const auto& skills = getOnscreenSkills();
  return slot >= 0 && slot < skills.size() ? skills[slot] : nullptr;
}

void showOnscreenSlotMenu(const Ref<SkillTemplate>& t) {
  const auto skill = Char::ownChar()->findSkill(t);
  MyVector<Command> slots;
  for (int i = 0; i < barSlots; i++) {
    slots.addElement(slotCommand(text(mResources::slotNumber, " ", i + 1), assignToBar, skill, i));
    // The menu ends with the first empty slot, so that the bar fills without gaps: with two skills
    // in the first two slots, it offers slots 1, 2 and 3.
    if (!getOnscreenSkills()[i]) break;
  }
  GameCanvas::getMenu()->startAt(slots);
}

void showKeySlotMenu(const Ref<SkillTemplate>& t) {
  const auto skill = Char::ownChar()->findSkill(t);
  // Needs one character for each key slot, in the order of the slots.
  const auto digits = DigitKeys::current().keySkills;
  MyVector<Command> slots;
  for (int i = 0; i < keySlots; i++)
    slots.addElement(slotCommand(mResources::format(mResources::keyNamed, digits.substr(std::size_t(i), 1)),
                                 assignToKeys, skill, i));
  GameCanvas::getMenu()->startAt(slots);
}

void requestSkillLayouts() {
  for (auto record : {"KSkill", "OSkill", "CSkill"}) Service::GetCurrent()->loadRMS(record);
}

void loadKeySkills(const Bytes& record) {
  if (!load(getKeySkills(), record)) saveKeySkills();
}
void loadOnscreenSkills(const Bytes& record) {
  if (!load(getOnscreenSkills(), record)) saveOnscreenSkills();
}
void loadCurrentSkill(const Bytes& record) {
  auto own = Char::ownChar();
  auto skill = record.empty() ? nullptr : shortcutOf(record[0]);
  // The saved skill may be gone or may not be an attack skill; then the first attack skill takes
  // its place. If there is none, the selection stays as it was.
  if (!skill || !isAttackSkill(*skill)) {
    const auto first = std::ranges::find_if(own->shortcutSkills, [](auto& s) { return isAttackSkill(*s); });
    skill = first == own->shortcutSkills.end() ? nullptr : *first;
  }
  if (!skill) return;
  own->selectedSkill = own->lastSkill = skill;
  const int id = skill->template_->id;
  // If the server has saved another skill or none, tell it which one is selected; otherwise the character would
  // attack with the wrong skill.
  if (record.empty() || record[0] != id) Service::GetCurrent()->selectSkill(id);
}

void saveKeySkills() { save("KSkill", getKeySkills()); }
void saveOnscreenSkills() { save("OSkill", getOnscreenSkills()); }

bool fitsShortcut(const Skill& skill) {
  const auto& t = *skill.template_;
  const bool isActive = t.type >= SkillTemplate::ATTACK && t.type <= SkillTemplate::REVIVE;
  // A skill with maxPoint 0 needs no points. Any other needs at least one: with maxPoint 10 and
  // point 0 it doesn't fit.
  return isActive && (t.maxPoint == 0 || (t.maxPoint >= 1 && skill.point >= 1));
}

bool isAttackSkill(const Skill& skill) {
  return skill.template_->type != SkillTemplate::ON_ONESELF && skill.template_->type != SkillTemplate::REVIVE;
}

void sortSkillsByTemplate() {
  auto& skills = Char::ownChar()->shortcutSkills;
  auto sorted = skills.copy();
  // The sort is stable, so skills with the same template id keep their order. The list must not
  // contain null.
  std::ranges::stable_sort(sorted, {}, [](auto& skill) { return skill->template_->id; });
  skills = MyVector<Skill>(std::move(sorted));
}

void renewSkills() {
  const auto own = Char::ownChar();
  const auto renew = [&](Ref<Skill>& skill) {
    // The old object still knows its template, and by this the new object is found.
    if (skill) skill = own->findSkill(skill->template_);
  };
  for (auto* slots : {&getKeySkills(), &getOnscreenSkills()}) std::ranges::for_each(*slots, renew);
  renew(own->lastSkill);
}

void addSkillShortcut(const Ref<Skill>& skill) {
  if (skill->template_->type == 0) return;
  putInFree(getOnscreenSkills(), skill);
  putInFree(getKeySkills(), skill);
  auto own = Char::ownChar();
  // Only fills an empty selection; a skill that the player has selected stays selected.
  if (!own->selectedSkill && isAttackSkill(*skill)) own->selectedSkill = skill;
  saveKeySkills();
  saveOnscreenSkills();
}
}  // namespace GameScr
