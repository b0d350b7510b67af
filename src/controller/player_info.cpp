/*
 * Fills a character from one long message and creates pets. readPlayerInfo() runs readAll() under
 * a guard, and readAll() calls the small readers in the order in which the values lie in the
 * message, so their calls can't be swapped. Later parts build on earlier ones: effects can hide a
 * character that was sent as visible, and a costume replaces pictures that the clothes have set.
 */
#include "controller/player_info.h"

#include "base/base.h"
#include "net/Message.h"
#include "panel/GameScr.h"
#include "tabs/moments.h"
#include "world/Effect.h"
#include "world/Party.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/effects/ServerEffect.h"
#include "world/game_tables.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int cloneMark = 141;

void readIdentity(myReader& in, Char& c) {
  c.clanName = in.readUTF();
  // The role is in the message only if there is a clan name. Reading it regardless would shift all
  // later values by one byte.
  if (!c.clanName.empty()) c.clanRole = in.readByte();
  c.isInvisible = in.readBoolean();
  c.pkType = in.readByte();
  c.nClass = GameScr::classes[in.readByte()];
  c.gender = in.readByte();
  c.headPart = in.readShort();
  c.name = in.readUTF();
  c.hp = in.readInt();
  c.maxHp = in.readInt();
  c.level = in.readUnsignedByte();
}

void readClothes(myReader& in, Char& c) {
  c.weaponPart = in.readShort();
  c.bodyPart = in.readShort();
  c.legPart = in.readShort();
  // A part of -1 stands for the default picture.
  if (c.weaponPart == -1) c.setDefaultWeaponPart();
  if (c.bodyPart == -1) c.setDefaultBodyPart();
  if (c.legPart == -1) c.setDefaultLegPart();
}

void readEffects(myReader& in, Char& c) {
  for (int count = in.readByte(); count > 0; count--) {
    const int kind = in.readByte(), start = in.readInt(), durationMs = in.readInt(), param = in.readShort();
    auto effect = make<Effect>(kind, start, durationMs, param);
    c.effects.addElement(effect);
    // Only ever sets the flag, so it adds to the value from readIdentity() and can't undo it.
    if (effect->template_->type == 11 || effect->template_->type == 12) c.isInvisible = true;
  }
}

void readCostume(myReader& in, Char& c) {
  // All four values are read, but a negative one keeps the picture from the clothes: with head 12,
  // a costume of -1 leaves 12 and a costume of 80 gives 80.
  for (int* part : {&c.headPart, &c.weaponPart, &c.bodyPart, &c.legPart})
    if (const int costume = in.readShort(); costume >= 0) *part = costume;
}

// Older servers don't send these values.
void readCostumeEffects(myReader& in, Char& c) {
  // Values that are missing stay -1. With 6 bytes left, the first three effects are filled, and
  // the other seven and the aura are -1.
  Array<int> effects(10, -1);
  for (int& effect : effects)
    if (in.available() >= 2) effect = in.readShort();
  c.setEffectParts(effects);
  c.costumes[Char::COSTUME_AURA].id = in.available() >= 2 ? in.readShort() : -1;
}

// An NPC that the own character escorts is sent as a player. Hides the NPC of the same name, which stands on the map as
// well.
void hideEscortedNpc(const Char& escorted) {
  // The escorted NPC carries the own character's id negated: for the own id 57 it is -57.
  if (escorted.charId != -Char::ownChar()->charId) return;
  for (auto& npc : GameScr::getNpcs())
    if (npc->template_->name == escorted.name) return npc->hide();
}

void readAll(myReader& in, const Ref<Char>& c) {
  // The same character can be read again, and its effects would otherwise pile up.
  c->effects.removeAllElements();
  readIdentity(in, *c);
  readClothes(in, *c);
  // The pet comes before the position in the message, but makePet() needs the owner's position, so
  // the pet is created after place().
  const int pet = in.readByte(), x = in.readShort(), y = in.readShort();
  place(*c, x, y);
  c->pet = pet == -1 ? Ref<Mob>() : makePet(*c, pet);
  c->hpRegen = in.readShort();
  c->mpRegen = in.readShort();
  readEffects(in, *c);
  // Has to follow readEffects(), which can still make the character invisible.
  if (!c->isInvisible) ServerEffect::addOnChar(AnimationId::puff, c, 1);
  if (c->hp == 0) c->state = Char::STATE_DEAD;
  if (c->hp == 0 && c->isOwn) runEvent(Moment::Died);
  hideEscortedNpc(*c);
  c->isMainBody = in.readBoolean();
  c->isClone = in.readBoolean();
  if (c->isClone) ServerEffect::addAt(cloneMark, c->getX(), c->getY(), 0);
  readCostume(in, *c);
  readCostumeEffects(in, *c);
  Party::link(c);
}
}  // namespace

Ref<Mob> makePet(const Char& owner, int templateId, bool isBoss) {
  return make<Mob>(MobStart{.templateId = templateId,
                            .x = owner.getX(),
                            .y = owner.getY() - petHeight,
                            .status = Mob::MOVING,
                            .isBoss = isBoss});
}

bool readPlayerInfo(const Ref<Char>& c, Message& m) {
  return guard("player", [&] { readAll(m.reader(), c); });
}
