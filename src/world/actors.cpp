/*
 * Turns the ids in server messages into characters and monsters, places characters, and builds new
 * monsters from a message. The read functions take the id from the message's current position, so
 * they must be called exactly where the id stands.
 */
#include "world/actors.h"

#include "net/Message.h"
#include "world/characters/Char.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"
#include "world/surroundings.h"

namespace {
// Turns a monster and moves it aside by a few pixels, depending on its index in the message. Monsters that can't walk
// are left alone.
void scatter(Mob& mob, int number) {
  const auto kind = mob.getTemplate();
  if (!kind || kind->kind == 0) return;
  mob.dir = number % 3 == 0 ? -1 : 1;
  mob.x += 10 - number % 20;
}
}  // namespace

Ref<Char> findOwnOrPlayer(int charId) {
  const auto own = Char::ownChar();
  // The own character is compared first, so it is found without a search of the map's characters.
  return own->charId == charId ? own : GameScr::findCharInMap(charId);
}
Ref<Char> readPlayer(Message& m) { return GameScr::findCharInMap(m.reader().readInt()); }
Ref<Char> readOwnOrPlayer(Message& m) { return findOwnOrPlayer(m.reader().readInt()); }
Ref<Mob> readMob(Message& m) { return Mob::findById(m.reader().readUnsignedByte()); }

void place(Char& c, int x, int y) {
  c.x = x;
  c.y = y;
  c.moveQueue.removeAllElements();
  c.currentMove = nullptr;
  // A dead own character keeps its state, since setStand() would make it stand up.
  if (c.isOwn) return c.isDead() ? void() : c.setStand();
  c.serverX = x;
  c.serverY = y;
}

Ref<Mob> readNewMob(myReader& in, MobStart start, int number) {
  // The five flags are read in the order of this list, which must match the message.
  for (bool* flag : {&start.hasHeadIcon, &start.isHeld, &start.isBurning, &start.isFrozen, &start.isDazed})
    *flag = in.readBoolean();
  start.templateId = in.readShort();
  start.hpColorKind = in.readByte();
  start.currentHp = in.readInt();
  start.level = in.readUnsignedByte();
  start.maxHp = in.readInt();
  start.x = in.readShort();
  start.y = in.readShort();
  start.status = in.readByte();
  start.rank = in.readByte();
  start.isBoss = in.readBoolean();
  auto mob = make<Mob>(start);
  scatter(*mob, number);
  return mob;
}
