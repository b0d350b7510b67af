// The clone: a copy of a character that fights beside it for a while. At the clone keeper, an NPC, the player can
// switch to the clone. A player who controls the clone when its time is over gets the character back, beside the
// keeper.
#include <algorithm>
#include <cstdlib>

#include "rules.h"

namespace practice {
namespace {

constexpr int usualSeconds = 180, blowEvery = 1500, behind = 40, reach = 150, keeperMap = 22;

void sendTimer(Player& player, std::int64_t seconds) { player.session.send(Out(Cmd::CloneTimer).s32(seconds)); }

void hideClone(Player& player) {
  if (player.clone.isBeside()) toAll(*player.place, Out(Cmd::PlayerLeaves).s32(cloneId(player.self)));
}

void changeBody(Game& game, Player& player, bool toClone) {
  player.clone.isPlayed = toClone;
  player.session.send(ownCharacter(game, player));
  sendTask(game, player);
}

void endClone(Game& game, Player& player) {
  const bool wasPlayed = player.clone.isPlayed;
  hideClone(player);
  player.clone = {};
  sendTimer(player, 0);
  if (!wasPlayed) return;
  changeBody(game, player, false);
  enterMap(game, player, keeperMap, player.place->zone, -1, -1);
}

// Puts the clone on the ground at x, also while its owner jumps or stands higher.
void placeClone(const Game& game, Player& player, int x) {
  constexpr int step = 48;
  player.clone.x = x;
  player.clone.y = game.mapOf(player).groundBelow(x, player.y - step);
}

void moveClone(const Game& game, Player& player, int x) {
  placeClone(game, player, x);
  toAll(*player.place, Out(Cmd::Step).s32(cloneId(player.self)).s16(player.clone.x).s16(player.clone.y));
}

// The clone attacks the monster that its owner fights. False: there is none nearby.
bool attackWithClone(Game& game, Player& player) {
  Clone& clone = player.clone;
  const std::vector<Monster>& mobs = player.place->mobs;
  const auto mob = std::find_if(mobs.begin(), mobs.end(), [&](const Monster& m) {
    return m.hp > 0 && m.angryAt == player.self.id && game.now < m.angryUntil && std::abs(m.x - player.x) < reach;
  });
  if (mob == mobs.end()) return false;
  if (game.now < clone.nextBlow) return true;
  clone.nextBlow = game.now + blowEvery;
  const int id = int(mob - mobs.begin());
  if (std::abs(mob->x - clone.x) > behind) moveClone(game, player, mob->x + (clone.x < mob->x ? -behind : behind) / 2);
  toAll(*player.place, Out(Cmd::AttackMobs).s32(cloneId(player.self)).s8(0).u8(id));
  hurtMonster(game, player, id, std::max(1, attackOf(game, player) / 2), false);
  return true;
}

void updateClones(Game& game) {
  for (const auto& session : game.sessions) {
    if (!session->player || !session->player->place || session->player->clone.until == 0) continue;
    Player& player = *session->player;
    const Clone& clone = player.clone;
    if (game.now >= clone.until && !player.dead) endClone(game, player);
    else if (clone.isBeside() && !attackWithClone(game, player) && std::abs(player.x - clone.x) > 2 * behind)
      moveClone(game, player, player.x + (clone.x < player.x ? -behind : behind));
  }
}

const EveryTick step(updateClones);

}  // namespace

void callClone(Game& game, Player& player, int seconds) {
  if (player.clone.isPlayed || player.dead) return;
  hideClone(player);
  if (seconds < 1) seconds = usualSeconds;
  player.clone = {.until = game.now + seconds * 1000LL};
  placeClone(game, player, player.x - behind);
  toAll(*player.place, cloneOf(game, player));
  sendTimer(player, seconds);
}

void playAsClone(Game& game, Player& player, int npc) {
  if (!player.clone.isBeside()) return say(player, npc, "Con hãy gọi phân thân ra trước đã.");
  hideClone(player);
  changeBody(game, player, true);
  enterMap(game, player, player.place->map, player.place->zone, player.x, player.y);
  sendTimer(player, (player.clone.until - game.now) / 1000);
}

void showClones(Game& game, Player& player) {
  placeClone(game, player, player.x);
  for (const Player* other : player.place->players) {
    if (other != &player && other->clone.isBeside()) player.session.send(cloneOf(game, *other));
  }
  if (player.clone.isBeside()) toAll(*player.place, cloneOf(game, player));
}

}  // namespace practice
