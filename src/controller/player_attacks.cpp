// Attacks of other players: with which skill, and on whom.
#include "game/fight/skill_use.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "requests/commands.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "world/actors.h"
#include "world/auto_state.h"
#include "world/characters/Char.h"
#include "world/effects/SkillPaint.h"
#include "world/game_tables.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int mostTargets = 10;

// Shows the attack, unless a mode of automatic play runs. Returns the attacker, or null if it has left the map.
Ref<Char> readAttacker(Message& m) {
  const auto attacker = readPlayer(m);
  if (!attacker) return nullptr;
  const bool isOnGround = TileMap::hasTileBits(attacker->getX(), attacker->getY(), TileMap::TILE_GROUND);
  const auto animation = GameScr::skillPaints[m.reader().readByte()];
  if (!Handle::GetCurrentAuto()) attacker->castSkill(animation, isOnGround ? 0 : 1);
  GameScr::stopRiding(*attacker);
  return attacker;
}

// Reads targets until the message ends, but at most `most`. Skips those that have left the map. The attacker turns to
// the first one.
template <class T>
MyVector<T> readTargets(Message& m, Char& attacker, Ref<T> (*read)(Message&), int most = mostTargets) {
  MyVector<T> targets;
  for (; most > 0 && m.reader().available() > 0; most--)
    if (auto target = read(m)) targets.addElement(target);
  if (!targets.isEmpty()) attacker.dir = attacker.getX() <= targets.firstElement()->getX() ? 1 : -1;
  return targets;
}

void aimAtMobs(Char& attacker, const MyVector<Mob>& mobs) {
  if (mobs.isEmpty()) return;
  attacker.hitMobs = {mobs.begin(), mobs.end()};
  for (auto& mob : mobs) mob->isAttackedByOthers = mob->isAlive();
  attacker.mobFocus = mobs.firstElement();
}
void aimAtChars(Char& attacker, const MyVector<Char>& chars) {
  if (chars.isEmpty()) return;
  attacker.hitChars = {chars.begin(), chars.end()};
  attacker.charFocus = chars.firstElement();
}

void onAttackOnMobs(Message& m) {
  if (const auto attacker = readAttacker(m)) aimAtMobs(*attacker, readTargets(m, *attacker, readMob));
}
void onAttackOnChars(Message& m) {
  if (const auto attacker = readAttacker(m)) aimAtChars(*attacker, readTargets(m, *attacker, readOwnOrPlayer));
}
void onAttackOnBoth(Message& m) {
  const auto attacker = readAttacker(m);
  if (!attacker) return;
  const int mobs = m.reader().readUnsignedByte();
  attacker->hitMobs.clear();  // the message may contain no monsters
  aimAtMobs(*attacker, readTargets(m, *attacker, readMob, mobs));
  aimAtChars(*attacker, readTargets(m, *attacker, readOwnOrPlayer));
}

const Incoming rows({{Cmd::AttackBoth, onAttackOnBoth},
                     {Cmd::AttackMobs, onAttackOnMobs},
                     {Cmd::AttackPlayers, onAttackOnChars}});
}  // namespace
