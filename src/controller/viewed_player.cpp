// The values and the equipment of a player that the character panel shows.
#include "controller/mounts.h"
#include "game/character/char_panel.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "requests/commands.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/readers.h"

namespace {
constexpr int wornSlots = 32;

void readStats(myReader& in, Char& c) {
  c.name = in.readUTF();
  in.readShort();
  c.gender = in.readByte();
  c.nClass = GameScr::classes[in.readByte()];
  c.pkPoints = in.readByte();
  for (int* value : {&c.hp, &c.maxHp, &c.mp, &c.maxMp}) *value = in.readInt();
  c.speed = in.readByte();
  for (int* value : {&c.fireResist, &c.iceResist, &c.windResist}) *value = in.readShort();
  c.attack = in.readInt();
  c.damageReduction = in.readInt();
  for (int* value : {&c.accuracy, &c.dodge, &c.critical, &c.meleeReflect, &c.strongCounter, &c.weakCounter})
    *value = in.readShort();
  c.level = in.readUnsignedByte();
}

void readClanAndReputation(myReader& in, Char& c) {
  in.readShort();  // unused
  c.clanName = in.readUTF();
  if (!c.clanName.empty()) c.clanRole = in.readByte();
  for (int* value : {&c.activityPoints, &c.reputationWeapon, &c.reputationNecklace, &c.reputationRing,
                     &c.reputationPendant, &c.reputationAmulet, &c.reputationHat, &c.reputationArmor,
                     &c.reputationGloves, &c.reputationPants, &c.reputationShoes})
    *value = in.readShort();
  for (int* value : {&c.caveEntriesLeft, &c.potentialBooksRead, &c.skillBooksRead, &c.windCakesEaten, &c.iceCakesEaten})
    *value = in.readByte();
}

// Null for an empty slot.
Ref<Item> readPiece(myReader& in, Item::UiKind place, int slot) {
  auto item = readSlot(in, place, slot);
  if (!item) return nullptr;
  item->upgrade = in.readByte();
  item->tier = in.readByte();
  return item;
}

// Reads what the player wears. A character on the current map keeps its look, which may be a costume; one that is
// elsewhere gets the look of the equipment.
void readWorn(myReader& in, Char& c) {
  const bool isHere = findOwnOrPlayer(c.charId) == self(&c);
  c.body = Array<Ref<Item>>(wornSlots);
  if (!isHere) c.setDefaultParts();
  for (int slot = 0; slot < wornSlots; slot++) {
    const auto item = readPiece(in, Item::BODY, slot);
    if (!item || !item->template_) continue;
    item->isLock = true;
    c.body[slot] = item;
    if (!isHere && slot < wornSlots / 2) c.showWorn(*item);
  }
}

void readBeast(Message& m, Char& c) {
  auto& in = m.reader();
  c.beastSlots = Array<Ref<Item>>(5);
  const int count = in.readUnsignedByte();
  for (int slot = 0; slot < count; slot++) {
    const auto item = readPiece(in, Item::BEAST, slot);
    if (!item) continue;
    item->isLock = in.readBoolean();
    item->expires = in.readLong();
    item->options = readItemOptions(in);
    if (slot < c.beastSlots.size() && item->template_) c.beastSlots[slot] = item;
  }
}

// The player's character on the map, or a new one if the player is elsewhere. The message about a viewed player
// contains no costumes and no mount, so a new character gets the last ones that are known of this player.
Ref<Char> chooseViewed(int charId) {
  if (const auto here = findOwnOrPlayer(charId)) return here;
  auto away = make<Char>();
  away->charId = charId;
  away->state = Char::STATE_STAND;
  if (const auto before = GameScr::getViewedChar(); before && before->charId == charId)
    away->costumes = before->costumes;
  if (lastSeenMount().charId == charId) putOn(lastSeenMount(), *away);
  return away;
}

void onPlayer(Message& m) {
  const auto viewed = chooseViewed(m.reader().readInt());
  if (!viewed->isOwn && GameScr::isPlacePanelOpen()) return;  // the player has opened a trade or a workshop meanwhile
  GameScr::setViewedChar(viewed);
  if (!viewed->isOwn) GameScr::openViewedCharPanel();
  readStats(m.reader(), *viewed);
  readClanAndReputation(m.reader(), *viewed);
  readWorn(m.reader(), *viewed);
  readBeast(m, *viewed);
}

void onViewedValues(Message& m) {
  const auto viewed = GameScr::getViewedChar();
  viewed->activityPoints = m.reader().readInt();
  viewed->dailyTasksDone = m.reader().readByte();
  viewed->beastHuntsLeft = m.reader().readByte();
}

void onCombatPower(Message& m) {
  const int id = m.reader().readInt();
  const auto power = m.reader().readLong();
  const auto own = Char::ownChar();
  if (id == 0 || id == own->charId || own->charId == 0) own->setCombatPower(power);
  if (const auto player = GameScr::findCharInMap(id)) player->setCombatPower(power);
  if (const auto viewed = GameScr::getViewedChar(); viewed && viewed->charId == id) viewed->setCombatPower(power);
}

const Incoming rows({{Cmd::ViewPlayer, onPlayer},
                     {Cmd::ViewedValues, onViewedValues},
                     {Cmd::CombatPower, onCombatPower}});
}  // namespace
