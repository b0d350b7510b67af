// Attacks on monsters and players, and skills that heal, strengthen, revive or call the clone.
#include <algorithm>
#include <cstdlib>

#include "rules.h"

namespace practice {
namespace {

// All three are in milliseconds, like game.now: a killed monster is due back after 8 s, and one
// that was hit stays angry for 15 s.
constexpr int respawnTime = 8000, angryTime = 15000, stateTime = 30000;

// Returns null if the selected skill isn't among the character's known skills, so callers must
// test the result before using it.
const SkillKind* chosenSkill(const Game& game, const Player& player) {
  const auto known = player.self.skills.find(player.skill);
  return known == player.self.skills.end() ? nullptr : &game.content.skill(known->first);
}

// Takes the mana for a skill. False: it can't be used now. The clocks of client and server differ a little, so four
// fifths of the cooldown are enough.
bool takeMana(Game& game, Player& player, const SkillKind& skill) {
  // Throws if the selected skill isn't known, so callers go through chosenSkill first. All checks
  // come before the first change, so a refused cast costs neither mana nor cooldown.
  const int cost = skill.manaAt(player.self.skills.at(player.skill));
  if (player.dead) return false;
  if (player.self.mp < cost) {
    setMp(game, player, player.self.mp);  // the client expected more MP, so send it the real value
    return false;
  }
  if (game.now - player.lastCast[player.skill] < skill.cooldown * 4 / 5) return false;
  player.lastCast[player.skill] = game.now;
  player.self.mp -= cost;
  return true;
}

// Marks the monster dead, rolls its drop, tells the zone, then credits the player with experience
// and with progress in tasks and orders. The monster keeps its place in the list, because its
// position there is its number.
void killMonster(Game& game, Player& player, int id, Monster& mob, int damage, bool critical) {
  const MobKind& kind = game.content.mobs.at(std::size_t(mob.kind));
  mob.hp = 0;
  mob.angryUntil = 0;
  mob.backAt = game.now + respawnTime;
  if (kind.boss) sendBossAway(mob);
  Out out(Cmd::MobDeath);
  out.u8(id).s32(damage).flag(critical);
  // A copy, because the item wanted by a task is put in front for this kill only and the shared
  // content must stay as it is.
  auto drops = kind.drops;
  if (const int wanted = taskDrop(game, player, mob.kind); wanted >= 0) drops.insert(drops.begin(), {wanted, 80});
  for (const auto& [item, percent] : drops) {
    // The drops are tried in order and the first success ends the loop, so a monster leaves at
    // most one item. With a task item at 80 percent in front, a following drop of 50 percent falls
    // in only 10 percent of the kills (20 percent of 50).
    if (!game.chance(percent)) continue;
    const bool money = game.content.item(item).type == Money;
    // The amount of money grows with the monster's level: at level 10 it is 45 plus 0 to 49, so 45
    // to 94. Other items drop singly.
    const Item drop{item, money ? 5 + 4 * kind.level + game.roll(5 * kind.level) : 1};
    // The drop lands up to 10 to the left or right of the monster, and on the ground below that
    // point, since the monster may hover.
    const int x = mob.x + game.roll(21) - 10, y = game.mapOf(player).groundBelow(x, mob.y);
    out.s16(putOnGround(game, *player.place, drop, x, y, player.self.id)).s16(item).s16(x).s16(y);
    break;
  }
  // Sent only now because the fields of the drop, if there is one, follow the damage in the same
  // message.
  toAll(*player.place, out);
  gainExp(game, player, kind.exp);
  noteDeed(player, Deed::Kill);
  countKill(game, player, mob.kind);
  countFameKill(game, player, mob.kind);
  countOrders(player, mob);
}

// The target's own range counts only horizontally. With rangeX 60 and a target range of 30, a
// distance of up to 240 is accepted (60 + 150 + 30).
bool reaches(const Player& player, const SkillKind& skill, int x, int y, int targetRange) {
  constexpr int tolerance = 150;  // because positions arrive a little late
  return std::abs(player.x - x) - targetRange <= skill.rangeX + tolerance &&
         std::abs(player.y - y) <= skill.rangeY + tolerance;
}

struct Blow {
  int damage;
  bool critical;
};

// The skill's power is a percentage of the player's attack. Up to an eighth is then taken off at
// random: an attack of 80 gives 70 to 80, or 140 to 160 if critical. The result is at least 1.
Blow rollDamage(Game& game, const Player& player, const SkillKind& skill) {
  const int attack = attackOf(game, player) * skill.powerAt(player.self.skills.at(player.skill)) / 100;
  const bool critical = game.chance(8);
  return {std::max(1, (attack - game.roll(attack / 8 + 1)) * (critical ? 2 : 1)), critical};
}

void strike(Game& game, Player& player, int id, const SkillKind& skill) {
  Monster& mob = player.place->mobs[std::size_t(id)];
  const MobKind& kind = game.content.mobs.at(std::size_t(mob.kind));
  // A monster that is already dead is skipped, which also covers one killed by an earlier blow of
  // the same attack.
  if (mob.hp < 1 || !reaches(player, skill, mob.x, mob.y, kind.range)) return;

  const auto [damage, critical] = rollDamage(game, player, skill);
  hurtMonster(game, player, id, damage, critical);
}

// The target is null if the character isn't online. It must be in the same zone, since positions
// can be compared only there.
void strike(Game& game, Player& player, Player* other, const SkillKind& skill) {
  if (!other || other->place != player.place || !reaches(player, skill, other->x, other->y, 0)) return;
  hurtPlayer(game, player, *other, rollDamage(game, player, skill).damage);
}

// The message that shows the attack to the others in the zone. Its command depends on who is attacked.
Out seenAttack(const Player& player, const std::vector<int>& mobs, const std::vector<int>& players) {
  // Only the mixed form carries the number of monsters. Without it, the reader couldn't tell where
  // the one-byte monster numbers end and the four-byte character ids begin.
  Out out(players.empty() ? Cmd::AttackMobs : mobs.empty() ? Cmd::AttackPlayers : Cmd::AttackBoth);
  out.s32(player.self.id).s8(player.skill);
  if (!players.empty() && !mobs.empty()) out.u8(int(mobs.size()));
  for (const int id : mobs) out.u8(id);
  for (const int id : players) out.s32(id);
  return out;
}

// Common end of the three attack messages. The lists are taken by value because they are trimmed
// here.
void attack(Game& game, Player& player, std::vector<int> mobs, std::vector<int> players) {
  const SkillKind* skill = chosenSkill(game, player);
  // The numbers come from the client and are used as indexes in strike, so those beyond the zone's
  // list are dropped. They were read as unsigned bytes and can't be negative.
  std::erase_if(mobs, [&](int id) { return id >= int(player.place->mobs.size()); });
  // takeMana must stay last, because it charges the player as soon as it succeeds.
  if ((mobs.empty() && players.empty()) || !skill || !skill->isAttack() || !takeMana(game, player, *skill)) return;
  const auto most = std::size_t(skill->targets);
  // Players take up the skill's targets first and monsters get what remains: with 5 targets and 2
  // players, at most 3 monsters are hit.
  players.resize(std::min(players.size(), most));
  mobs.resize(std::min(mobs.size(), most - players.size()));

  // The others see the attack before the messages about its damage. The attacker is left out.
  toAll(*player.place, seenAttack(player, mobs, players), &player);
  for (const int id : mobs) strike(game, player, id, *skill);
  for (const int id : players) strike(game, player, game.online(id), *skill);
}

std::vector<int> characters(Reader& in) {
  std::vector<int> ids;
  while (in.left() > 0) ids.push_back(in.s32());
  return ids;
}

void onAttack(Game& game, Player& player, Reader& in) {
  std::vector<int> mobs;
  while (in.left() > 0) mobs.push_back(in.u8());
  attack(game, player, mobs, {});
}

void onAttackPlayers(Game& game, Player& player, Reader& in) { attack(game, player, {}, characters(in)); }

void onMixedAttack(Game& game, Player& player, Reader& in) {
  std::vector<int> mobs;
  // The count comes first, as in seenAttack; the rest of the message is character ids.
  for (int left = in.u8(); left > 0; left--) mobs.push_back(in.u8());
  attack(game, player, mobs, characters(in));
}

void onSelectSkill(Game&, Player& player, Reader& in) {
  const int skill = in.s16();
  if (!player.self.skills.count(skill)) return;
  player.skill = skill;
  // Kept in the character's layouts too, as a single byte, so that the selection is saved with the
  // character.
  player.self.layouts[skillInUse] = std::string(1, char(skill));
}

// Returns the players whom a skill helps: the player who uses it and, if the skill has a reach, nearby party members.
std::vector<Player*> helpedBy(Game& game, Player& player, const SkillKind& skill) {
  // The player comes first, so that the cut to the skill's number of targets drops party members
  // before the player.
  std::vector<Player*> all{&player};
  const auto party = game.parties.find(player.party);
  if (skill.rangeX == 0 || party == game.parties.end()) return all;
  for (const int id : party->second) {
    Player* other = game.online(id);
    const bool isNear = other && other->place == player.place && reaches(player, skill, other->x, other->y, 0);
    if (isNear && other != &player && !other->dead) all.push_back(other);
  }
  // The minimum matters: resizing to a larger number would add null pointers.
  all.resize(std::min(all.size(), std::size_t(skill.targets)));
  return all;
}

void onCastOnSelf(Game& game, Player& player, Reader&) {
  const SkillKind* skill = chosenSkill(game, player);
  if (!skill || !skill->helps() || !takeMana(game, player, *skill)) return;
  const int power = skill->powerAt(player.self.skills.at(player.skill));
  toAll(*player.place, Out(Cmd::AttackMobs).s32(player.self.id).s8(player.skill), &player);
  // The clone skill ends here, so it neither heals nor gives a state.
  if (player.skill == cloneSkill) return callClone(game, player, 0);
  for (Player* other : helpedBy(game, player, *skill)) {
    // A skill without a state (below 0) heals by a percentage of each target's own maximum: power
    // 20 gives 200 HP to someone with a maximum of 1000.
    if (skill->givenState >= 0) addState(game, *other, skill->givenState, power, stateTime);
    else setHp(game, *other, other->self.hp + maxHp(game, other->self) * power / 100);
  }
}

void onCastOnPlayer(Game& game, Player& player, Reader& in) {
  const SkillKind* skill = chosenSkill(game, player);
  Player* other = game.online(in.s32());
  // Only a dead player in the same zone can be revived. Mana is taken after all these checks, so a
  // wrong target costs nothing.
  if (!skill || !skill->revives() || !other || !other->dead || other->place != player.place) return;
  if (!reaches(player, *skill, other->x, other->y, 0) || !takeMana(game, player, *skill)) return;
  toAll(*player.place, Out(Cmd::AttackMobs).s32(player.self.id).s8(player.skill), &player);
  revive(game, *other);
}

const InGameHandlers rows{{Cmd::AttackMobs, onAttack},         {Cmd::AttackPlayers, onAttackPlayers},
                          {Cmd::AttackBoth, onMixedAttack},    {Cmd::AttackBothAtPlayer, onMixedAttack},
                          {Cmd::SelectSkill, onSelectSkill},   {Cmd::SkillOnSelf, onCastOnSelf},
                          {Cmd::SkillOnPlayer, onCastOnPlayer}};

}  // namespace

// The id must be a valid position in the zone's list. Damage equal to the remaining HP already
// kills, so a monster that survives keeps at least 1 HP.
void hurtMonster(Game& game, Player& player, int id, int damage, bool critical) {
  Monster& mob = player.place->mobs[std::size_t(id)];
  if (damage >= mob.hp) return killMonster(game, player, id, mob, damage, critical);
  const MobKind& kind = game.content.mobs.at(std::size_t(mob.kind));
  mob.hp -= damage;
  // The latest attacker becomes the target, and each hit starts the 15 seconds again.
  mob.angryAt = player.self.id;
  mob.angryUntil = game.now + angryTime;
  toAll(*player.place,
        Out(Cmd::MobHit).u8(id).s32(mob.hp).s32(damage).flag(critical).s8(mob.beast ? 3 : 0).s32(kind.hp));
}

}  // namespace practice
