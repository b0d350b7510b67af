// HP and MP, temporary effects, death and revival.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Changes HP and MP over time and carries players through effects, death and revival. On each tick
// updateStates takes the players that are in a place, applies food, ends the effects that are over
// and then regenerates. The functions at the end change a player and send the news to that client
// and, except for MP, to the others in the place. The dead flag stops both food and regeneration
// until revive clears it.
constexpr int pulseTime = 780, regen = 5000, village = 1, food = 0;

// True if the player wasn't hit for three seconds. HP only regenerate in such a pause. MP always regenerate, so that a
// fighting player can go on using skills.
bool isCalm(const Game& game, const Player& player) { return game.now - player.lastHurt > 3000; }

void regenerate(Game& game, Player& player) {
  const Character& c = player.self;
  if (player.dead || game.now < player.nextRegen) return;
  player.nextRegen = game.now + regen;
  const int hp = maxHp(game, c), mp = maxMp(game, c);
  // isAfterFight holds for the first calm regeneration after a hit, until lastCalm is updated
  // below. It sends both values once even if they are full.
  const bool isResting = isCalm(game, player), isAfterFight = isResting && player.lastCalm < player.lastHurt;
  // With a maximum of 500 this adds 500 / 25 + 1 = 21 HP. The + 1 keeps small maximums growing,
  // and setHp cuts off any excess.
  if (isResting && (c.hp < hp || isAfterFight)) setHp(game, player, c.hp + hp / 25 + 1);
  if (c.mp < mp || isAfterFight) setMp(game, player, c.mp + mp / 15 + 1);
  if (isResting) player.lastCalm = game.now;
}

void applyFood(Game& game, Player& player, State& state) {  // the client adds the same HP and MP by itself
  Character& c = player.self;
  // from moves by whole pulses, not to the present time, so a late tick catches up on missed
  // pulses. Food that lasts 2000 ms works at 780 and 1560; the next pulse, at 2340, would be past
  // its end.
  while (!player.dead && state.from + pulseTime <= std::min(game.now, state.until)) {
    state.from += pulseTime;
    c.hp = std::min(c.hp + state.power, maxHp(game, c));
    c.mp = std::min(c.mp + state.power, maxMp(game, c));
  }
}

void endState(const Game& game, Player& player, int kind) {
  const bool feeds = game.content.states.at(std::size_t(kind)).type == food;
  Out own(Cmd::EndEffect), seen(Cmd::EndPlayerEffect);
  own.s8(kind);
  seen.s32(player.self.id).s8(kind);
  // The client has been adding food by itself, so the end of the effect brings it the server's
  // values.
  if (feeds) own.s32(player.self.hp).s32(player.self.mp), seen.s32(player.self.hp).s32(player.self.mp);
  player.session.send(own);
  toAll(*player.place, seen, &player);
}

void updateStates(Game& game) {
  for (const auto& session : game.sessions) {
    if (!session->player || !session->player->place) continue;
    Player& player = *session->player;
    for (State& state : player.states) {
      // Runs before expired effects are erased, so that the last pulses of food still count.
      if (game.content.states.at(std::size_t(state.kind)).type == food) applyFood(game, player, state);
    }
    std::vector<int> over;
    std::erase_if(player.states, [&](const State& state) {
      if (state.until > game.now) return false;
      over.push_back(state.kind);
      return true;
    });
    // The states are already erased here, so endState gets just the kind.
    for (const int kind : over) endState(game, player, kind);
    regenerate(game, player);
  }
}

void onReviveHere(Game& game, Player& player, Reader&) {
  if (!player.dead) return;
  if (player.self.luong < 1) return alert(player.session, "Bạn không đủ lượng");
  // Decremented before it is written, so the client receives the new balance.
  player.session.send(Out(Cmd::GoldBars).s32(--player.self.luong));
  revive(game, player);
}

void onReturnToVillage(Game& game, Player& player, Reader&) {
  if (!player.dead) return;
  revive(game, player);
  enterMap(game, player, village, 0, -1, -1);
}

const InGameHandlers rows{{Cmd::Revive, onReviveHere}, {Cmd::ReturnToVillage, onReturnToVillage}};
const EveryTick pulse(updateStates);

}  // namespace

// Callers may pass values beyond the range, as regenerate does. Reaching 0 here doesn't set the
// dead flag; kill does that.
void setHp(Game& game, Player& player, int hp) {
  player.self.hp = std::clamp(hp, 0, maxHp(game, player.self));
  player.session.send(Out(Cmd::OwnHp).s32(player.self.hp));
  toAll(*player.place, Out(Cmd::PlayerHp).s32(player.self.id).s32(player.self.hp), &player);
}

void setMp(Game& game, Player& player, int mp) {
  player.self.mp = std::clamp(mp, 0, maxMp(game, player.self));
  player.session.send(Out(Cmd::OwnMp).s32(player.self.mp));
}

void addState(Game& game, Player& player, int kind, int power, int milliseconds) {
  // Erasing first keeps at most one state of a kind, so the power of a repeated effect doesn't add
  // up.
  const bool had = std::erase_if(player.states, [&](const State& state) { return state.kind == kind; }) > 0;
  // Food that is eaten again only renews its effect. Any other effect ends and begins again.
  const bool isMoreFood = had && game.content.states.at(std::size_t(kind)).type == food;
  if (had && !isMoreFood) endState(game, player, kind);
  player.states.push_back({kind, power, game.now, game.now + milliseconds});
  player.session.send(
      Out(isMoreFood ? Cmd::ReplaceEffect : Cmd::BeginEffect).s8(kind).s32(0).s32(milliseconds).s16(power));
  toAll(*player.place,
        Out(isMoreFood ? Cmd::ReplacePlayerEffect : Cmd::BeginPlayerEffect)
            .s32(player.self.id)
            .s8(kind)
            .s32(0)
            .s32(milliseconds)
            .s16(power),
        &player);
}

void kill(Game& game, Player& player) {
  // A second call for a dead player must not announce the death again.
  if (player.dead) return;
  player.dead = true;
  player.self.hp = 0;
  // A player who dies in the air falls to the ground, and the messages below carry that position.
  player.y = game.mapOf(player).groundBelow(player.x, player.y);
  stopFighting(game, player);
  const int pkPoints = pkPointsOf(player.self);
  player.session.send(Out(Cmd::OwnDeath).s8(pkPoints).s16(player.x).s16(player.y));
  toAll(*player.place, Out(Cmd::PlayerDeath).s32(player.self.id).s8(pkPoints).s16(player.x).s16(player.y), &player);
}

void revive(Game& game, Player& player) {
  player.dead = false;
  // Counts as a hit, so the calm pause starts anew after revival.
  player.lastHurt = game.now;
  player.self.hp = maxHp(game, player.self);
  player.self.mp = maxMp(game, player.self);
  player.session.send(Out(Cmd::Revive));
  toAll(*player.place, Out(Cmd::PlayerRevival).s32(player.self.id).s16(player.x).s16(player.y), &player);
}

}  // namespace practice
