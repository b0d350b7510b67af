// All values of the own character. The server sends them when the player has chosen a character, and may send them
// again at any time. If the message ends early, what was read until then counts.
#include "base/base.h"
#include "game/character/char_panel.h"
#include "game/character/experience.h"
#include "game/character/own_state.h"
#include "game/fight/skill_slots.h"
#include "game/workshop/staging.h"
#include "login/data_versions.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/RMS.h"
#include "requests/commands.h"
#include "world/Skill.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/readers.h"

namespace {
constexpr int wornSlots = 16;

void readIdentity(myReader& in, Char& c) {
  c.charId = in.readInt();
  c.clanName = in.readUTF();
  // The role is sent only with a clan name. Reading it without one would take the byte of taskId
  // and shift everything after it.
  if (!c.clanName.empty()) c.clanRole = in.readByte();
  c.taskId = in.readByte();
  // A task number without an entry in taskNpcs leaves the character without a task.
  if (c.taskId < 0 || c.taskId >= GameScr::taskNpcs.size()) c.task = nullptr;
  c.gender = in.readByte();
  c.headPart = in.readShort();
  c.speed = in.readByte();
  c.name = in.readUTF();
  c.pkPoints = in.readByte();
  c.pkType = in.readByte();
}

void readValues(myReader& in, Char& c) {
  for (int* value : {&c.maxHp, &c.hp, &c.maxMp, &c.mp}) *value = in.readInt();
  // The loop has written hp directly, so the value is also passed through setHp, as other handlers
  // do when hp changes.
  setHp(c, c.hp);
  c.totalExp = in.readLong();
  c.expDebt = in.readLong();
  GameScr::setOwnExp(c.totalExp, true);
  c.hpRegen = in.readShort();
  c.mpRegen = in.readShort();
  c.nClass = GameScr::classes[in.readByte()];
  c.potentialPoints = in.readShort();
  c.potentials[0] = in.readShort();
  c.potentials[1] = in.readShort();
  // The last two potentials are sent as ints, the first two as shorts. Mixing up the widths would
  // shift all later values.
  c.potentials[2] = in.readInt();
  c.potentials[3] = in.readInt();
  c.skillPoints = in.readShort();
}

void readSkills(myReader& in, Char& c) {
  c.skills.removeAllElements();
  c.shortcutSkills.removeAllElements();
  for (int count = in.readByte(); count > 0; count--) {
    const auto skill = Skills::getSkill(in.readShort());
    // The id is already read, so skipping an unknown skill doesn't disturb the next one.
    if (!skill) continue;
    // An existing selection is kept. Otherwise the first attack skill in the server's order is
    // selected, because this runs before the sorting.
    if (!c.selectedSkill && GameScr::isAttackSkill(*skill)) c.selectedSkill = skill;
    c.skills.addElement(skill);
    if (GameScr::fitsShortcut(*skill)) c.shortcutSkills.addElement(skill);
  }
  GameScr::sortSkillsByTemplate();
}

void readBag(myReader& in, Char& c) {
  GameScr::dropStagedItems();  // the new bag contains them
  // The new array starts empty, so a slot for which readSlot returns nothing stays null.
  c.bag = Array<Ref<Item>>(in.readUnsignedByte());
  for (int i = 0; i < c.bag.size(); i++) {
    auto item = readSlot(in, Item::BAG, i);
    if (!item) continue;
    item->isLock = in.readBoolean();
    // Only these kinds of items carry an upgrade byte. For the others, reading one would take the
    // byte of hasExpiry.
    if (item->isWearable() || item->isKind29To33() || item->isKind34()) item->upgrade = in.readByte();
    item->hasExpiry = in.readBoolean();
    item->quantity = in.readUnsignedShort();
    c.bag[i] = item;
  }
}

// Each piece of equipment has the slot of its type. The slots of the second set come after those of the first.
void readWorn(myReader& in, Char& c, int firstSlot) {
  for (int i = 0; i < wornSlots; i++) {
    // The 0 is only a placeholder, since the slot isn't known before the type of the item is.
    auto item = readSlot(in, Item::BODY, 0);
    if (!item) continue;
    item->quantity = 1;
    item->isLock = true;
    item->upgrade = in.readByte();
    item->tier = in.readByte();
    const int type = item->template_->type;
    // A type outside 0 to 15 has no slot. The item is dropped only now, when its bytes have been
    // read. A piece of type 3 gets index 3 in the first set and 16 + 3 = 19 in the second.
    if (type < 0 || type >= wornSlots) continue;
    item->index = firstSlot + type;
    c.body[item->index] = item;
    // Only the first set changes how the character looks.
    if (firstSlot == 0) c.showWorn(*item);
  }
}

void readLooks(myReader& in, Char& c) {
  c.isMainBody = in.readBoolean();
  c.isClone = in.readBoolean();
  // A negative number keeps the part that the defaults or the equipment have given, so this must
  // run after readWorn.
  for (int* part : {&c.headPart, &c.weaponPart, &c.bodyPart, &c.legPart})
    if (const int costume = in.readShort(); costume >= 0) *part = costume;
}

// Older servers don't send these values.
void readNewerValues(myReader& in, Char& c) {
  const auto readIfPresent = [](auto read) {
    try {
      read();
    } catch (const EndOfData&) {
    }
  };
  // The effects are all or nothing: if the data ends before the tenth, the exception skips
  // setEffectParts and the old ones stay.
  readIfPresent([&] {
    Array<int> effects(10);
    for (int& effect : effects) effect = in.readShort();
    c.setEffectParts(effects);
  });
  readIfPresent([&] { readWorn(in, c, wornSlots); });
  // Without a value, an aura from an earlier message is removed.
  c.costumes[Char::COSTUME_AURA].id = in.available() >= 2 ? in.readShort() : -1;
}

void readCharacter(Message& m) {
  auto& in = m.reader();
  auto own = Char::ownChar();
  GameScr::setViewedChar(own);
  readIdentity(in, *own);
  readValues(in, *own);
  readSkills(in, *own);
  for (int* money : {&own->coins, &own->yen, &own->goldBars}) *money = in.readInt();
  readBag(in, *own);
  // Holds both sets, 0 to 15 and 16 to 31. It is created once, before the first readWorn, because
  // the second set is read much later by readNewerValues.
  own->body = Array<Ref<Item>>(2 * wornSlots);
  // The defaults come first, so that the worn pieces can replace them.
  own->setDefaultParts();
  readWorn(in, *own, 0);
  readLooks(in, *own);

  if (own->isMainBody || own->isClone) GameScr::requestSkillLayouts();
  own->state = Char::STATE_FALL;
  // The setting is stored under the character's name, which readIdentity has read by now.
  GameScr::setAllowClanRequests(RMS::loadInt8(own->name + "vci") >= 1);
  readNewerValues(in, *own);
}

// Empties the map of characters and items before reading. The message about a clone goes straight
// to readCharacter and leaves the map as it is.
void onOwnCharacter(Message& m) {
  GameScr::getCharsInMap().removeAllElements();
  GameScr::getItemMaps().removeAllElements();
  readCharacter(m);
  if (loadOwnSkillData()) GameScr::requestSkillLayouts();
}

const Incoming rows({{Cmd::OwnCharacter, onOwnCharacter}, {Cmd::CloneCharacter, readCharacter}});
}  // namespace
