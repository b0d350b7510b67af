// The skills of the own character, and where the player has put them on the screen.
#include <algorithm>

#include "base/text.h"
#include "game/character/char_panel.h"
#include "game/fight/skill_slots.h"
#include "game/workshop/order.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/soft_keys.h"
#include "platform/KavroUtil.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "ui/InfoMe.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/readers.h"

namespace {
// Adds the skill at the end of the lists, so callers have to sort them afterwards.
void learn(const Ref<Skill>& skill) {
  auto own = Char::ownChar();
  own->skills.addElement(skill);
  if (GameScr::fitsShortcut(*skill)) own->shortcutSkills.addElement(skill);
}

// Sends the selected skill, because the server uses the skill that was sent last.
void tellSelectedSkill() {
  if (const auto skill = Char::ownChar()->selectedSkill) Service::GetCurrent()->selectSkill(skill->template_->id);
}

void onSkills(Message& m) {
  auto own = Char::ownChar();
  own->readSpeedMaxHpMp(m);
  // A living character is filled up to the maximum that has just been read. A dead one must not
  // get life from this message.
  if (!own->isDead()) {
    setHp(*own, own->maxHp);
    own->mp = own->maxMp;
  }
  own->skillPoints = m.reader().readShort();
  // Copied before the lists are emptied, to tell later which skills are new. Templates are
  // compared, not objects, so another skill object with a known template doesn't count as new and
  // gets no second shortcut.
  const auto known = own->shortcutSkills.copy();
  const auto isNew = [&](auto& skill) {
    return std::ranges::none_of(known, [&](auto& one) { return one->template_->id == skill->template_->id; });
  };
  own->skills.removeAllElements();
  own->shortcutSkills.removeAllElements();
  for (int count = m.reader().readByte(); count > 0; count--) {
    const auto skill = Skills::getSkill(m.reader().readShort());
    if (!skill) continue;
    auto& selected = own->selectedSkill;
    // With a selection, the skill of the same template replaces it, so that the selection is the
    // object from the new list. Without one, the first attack skill is selected.
    if (selected ? selected->template_->id == skill->template_->id : GameScr::isAttackSkill(*skill)) selected = skill;
    learn(skill);
  }
  GameScr::renewSkills();
  GameScr::sortSkillsByTemplate();
  for (auto& skill : own->shortcutSkills)
    if (isNew(skill)) GameScr::addSkillShortcut(skill);
  tellSelectedSkill();
  if (GameScr::getIsCharPanel()) GameScr::updateSoftKeys();
}

void onSkillFromBook(Message& m) {
  // slotFromServer gives a reference, so this empties the slot of the book itself.
  GameScr::slotFromServer(m.reader().readUnsignedByte()) = nullptr;
  const auto skill = Skills::getSkill(m.reader().readShort());
  learn(skill);
  GameScr::sortSkillsByTemplate();
  GameScr::addSkillShortcut(skill);
  tellSelectedSkill();
  GameScr::updateSoftKeys();
  InfoMe::showSystemMessage(text(mResources::youLearned, " ", skill->template_->name));
}

void onStoredRecord(Message& m) {
  auto& in = m.reader();
  const auto name = in.readUTF();
  // Looks at the first int without using it up, because readByteArray must start at the same
  // place. If it is 0, the record is really empty and is still loaded. If it isn't 0 but no bytes
  // come out, the record couldn't be read.
  in.mark();
  const bool isStored = in.readInt() != 0;
  in.reset();
  const auto record = readByteArray(m);
  if (isStored && record.empty()) return;  // damaged: keep the player's arrangement
  // The name tells which arrangement the record holds. Records with other names are ignored.
  if (name == "KSkill") GameScr::loadKeySkills(record);
  if (name == "OSkill") GameScr::loadOnscreenSkills(record);
  if (name == "CSkill") GameScr::loadCurrentSkill(record);
}

const Incoming rows({{Cmd::Skills, onSkills},
                     {Cmd::SkillFromBook, onSkillFromBook},
                     {Cmd::LoadRecord, onStoredRecord}});
}  // namespace
