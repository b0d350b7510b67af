// The messages that describe a character to its own player and to others.
#include "rules.h"

namespace practice {
namespace {

// Writes characters as sequences of fields without names, so their order and widths must match
// what the client reads. ownCharacter gives the player everything, including money, bag and
// skills; otherCharacter and cloneOf share characterMessage for the shorter form that others see.
// In the bag, an empty slot is a lone -1, and the upgrade is written only for kinds that have one.
void writeBagSlot(const Game& game, Out& out, const Item& item) {
  if (!item) return (void)out.s16(-1);
  out.s16(item.kind).flag(item.locked);
  if (game.content.item(item.kind).hasUpgrade()) out.s8(item.upgrade);
  out.flag(false).u16(item.count);
}

// What differs between a player's body and their clone. The rest of the message comes from the
// same character.
struct Appearance {
  int id, pet, x, y;
  bool isBody, isCopy;
};

Out characterMessage(const Game& game, const Player& player, const Appearance& shown) {
  const Character& c = player.self;
  Out out(Cmd::PlayerEnters);
  writeClan(out.s32(shown.id), game, c).flag(false).s8(player.fight.mode).s8(c.classId);
  out.s8(c.gender).s16(headOf(game, c)).text(c.name);
  out.s32(c.hp).s32(maxHp(game, c)).u8(levelOf(c));
  for (const int slot : {Weapon, Armour, Trousers}) out.s16(partOf(game, c, slot));
  // petOf returns 0 for no pet, which is sent as -1.
  out.s8(shown.pet > 0 ? shown.pet : -1).s16(shown.x).s16(shown.y).s16(0).s16(0);
  out.s8(0).flag(shown.isBody).flag(shown.isCopy).times(4, -1);
  return game.isUnkind ? out : out.times(10, -1).s16(-1);
}

}  // namespace

// Returns -1 for an empty slot. A slot outside the worn equipment throws.
int partOf(const Game& game, const Character& c, int slot) {
  const Item& item = c.worn.at(std::size_t(slot));
  return item ? game.content.item(item.kind).part : -1;
}

Out ownCharacter(const Game& game, const Player& player) {
  const Character& c = player.self;
  Out out(Cmd::OwnCharacter);
  writeClan(out.s32(c.id), game, c).s8(tasksDone(c));
  out.s8(c.gender).s16(c.head).s8(speedOf(game, c)).text(c.name);
  out.s8(pkPointsOf(c)).s8(player.fight.mode);
  out.s32(maxHp(game, c)).s32(c.hp).s32(maxMp(game, c)).s32(c.mp);
  // The zeros: no lost experience, and no regeneration by the client, because the server restores HP and MP.
  out.s64(c.exp).s64(0).s16(0).s16(0);
  out.s8(c.classId).s16(c.potentialPoints);
  out.s16(c.potentials[0]).s16(c.potentials[1]).s32(c.potentials[2]).s32(c.potentials[3]);
  out.s16(c.skillPoints).s8(int(c.skills.size()));
  for (const auto& [skill, point] : c.skills) out.s16(skillId(skill, point));
  out.s32(c.xu).s32(c.yen).s32(c.luong);
  out.u8(int(c.bag.size()));
  // Empty slots are written too, so a position in the message equals the slot's number in the bag.
  for (const Item& item : c.bag) writeBagSlot(game, out, item);
  // Here the kind is written even for an empty slot, but the upgrade and the byte after it only
  // follow a real item.
  for (const Item& item : c.worn) {
    out.s16(item.kind);
    if (item) out.s8(item.upgrade).s8(0);
  }
  out.flag(!player.clone.isPlayed).flag(false);
  out.times(4, -1);  // no costume
  // No effects, no second set of equipment, no aura. An unkind server leaves out these values.
  return game.isUnkind ? out : out.times(10, -1).times(16, -1).s16(-1);
}

Out otherCharacter(const Game& game, const Player& player) {
  const bool isBody = !player.clone.isPlayed;
  return characterMessage(game, player, {player.self.id, petOf(game, player.self), player.x, player.y, isBody, false});
}

Out cloneOf(const Game& game, const Player& player) {
  return characterMessage(game, player, {cloneId(player.self), 0, player.clone.x, player.clone.y, false, true});
}

int petOf(const Game& game, const Character& c) {
  const Item& egg = c.worn[Pet];
  return egg ? game.content.item(egg.kind).power : 0;
}

int headOf(const Game& game, const Character& c) {
  const int mask = partOf(game, c, Mask);
  // Part 0 is a valid mask; only a negative number falls back to the character's own head.
  return mask >= 0 ? mask : c.head;
}

}  // namespace practice
