// Monsters come back after their death, and attack players.
#include <algorithm>
#include <cstdlib>

#include "rules.h"

namespace practice {
namespace {

// Runs over the monsters of every place on each tick: a dead one gets its health back when its
// time has come, and a living one that may strike again looks for a target and hits it. The times
// in a monster and a player are compared with the game's clock.
constexpr int attackInterval = 1800, reachX = 70, reachY = 60, peaceAfterArrival = 3000;

const MobKind& kindOf(const Game& game, const Monster& mob) { return game.content.mobs.at(std::size_t(mob.kind)); }

bool isInReach(const MobKind& kind, const Monster& mob, const Player& player) {
  return std::abs(player.x - mob.x) <= kind.range + reachX && std::abs(player.y - mob.y) <= reachY;
}

// Takes the first suitable player in the place's order, not the nearest. The peace after arrival
// only holds back aggressive monsters; one that is angry at this player strikes anyway.
Player* targetOf(const Game& game, const Place& place, const Monster& mob) {
  const MobKind& kind = kindOf(game, mob);
  for (Player* player : place.players) {
    const bool angry = game.now < mob.angryUntil && mob.angryAt == player->self.id;
    const bool hunts = kind.aggressive && game.now > player->arrived + peaceAfterArrival;
    if (!player->dead && (angry || hunts) && isInReach(kind, mob, *player)) return player;
  }
  return nullptr;
}

void hit(Game& game, Place& place, int id, Monster& mob, Player& player) {
  const MobKind& kind = kindOf(game, mob);
  // With a base of 100, a roll of 10 and a defence of 30, the damage is 60. A defence of 200 would
  // still leave 1. The + 1 keeps the roll's argument above zero for weak monsters.
  const int damage = std::max(1, kind.damage - game.roll(kind.damage / 4 + 1) - defenceOf(game, player));
  mob.nextHit = game.now + attackInterval + game.roll(800);
  player.lastHurt = game.now;
  player.self.hp = std::max(0, player.self.hp - damage);
  player.session.send(Out(Cmd::MobStrikesOwn).u8(id).s32(damage).s32(0).s16(-1).s8(0).s8(0));
  Out seen(Cmd::MobStrikesPlayer);
  seen.u8(id).s32(player.self.id).s32(player.self.hp).s32(player.self.mp).s16(-1).s8(0).s8(0);
  // The struck player is left out, having just received a message of their own.
  toAll(place, seen, &player);
  if (player.self.hp < 1) kill(game, player);
}

void updateMonsters(Game& game) {
  for (auto& [key, place] : game.places) {
    for (std::size_t id = 0; id < place.mobs.size(); id++) {
      Monster& mob = place.mobs[id];
      const MobKind& kind = kindOf(game, mob);
      if (mob.hp < 1 && game.now >= mob.backAt) {
        mob.hp = kind.hp;
        toAll(place, Out(Cmd::MobReturn).u8(int(id)).s8(1).s8(mob.beast ? 3 : 0).s32(mob.hp));
      }
      if (mob.hp < 1 || kind.damage < 1 || game.now < mob.nextHit) continue;
      if (Player* player = targetOf(game, place, mob)) hit(game, place, int(id), mob, *player);
    }
  }
}

const EveryTick step(updateMonsters);

}  // namespace
}  // namespace practice
