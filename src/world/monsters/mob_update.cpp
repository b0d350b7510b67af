// A monster's tick: how it stands, walks, flies, flinches, dies and hides. Attacks: mob_attack.cpp.
#include <cstdlib>

#include "base/guard.h"
#include "base/random.h"
#include "platform/Res.h"
#include "platform/mSystem.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/camera.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/monsters/MobTemplate.h"
#include "world/monsters/mob_attack.h"
#include "world/monsters/mob_frames.h"
#include "world/surroundings.h"

namespace {
constexpr int sinkMs = 1200;
// updateDying() counts up before it adds to y, so the body moves by -4, -3, -2, -1 and rises 10
// pixels before it drops.
constexpr int firstFall = -5;
constexpr int bounceTicks = 15;
constexpr int hurtLength = 4;
constexpr int roomAbove = 20, roomBelow = 24;  // about how far flying monsters move above and below their home

int tick() { return GameCanvas::gameTick; }
bool isFrozenByPlayer() { return ClientSettings::getPreferences().DongBang; }
bool isFlier(const MobTemplate& t) { return t.kind == 4 || t.kind == 5; }
bool isOnGround(int x, int y) { return TileMap::hasTileBits(x, y, TileMap::TILE_GROUND); }

// While DYING, stateTick is the speed of the fall, not a count of ticks.
void fall(Mob& m, int speedX) {
  m.status = Mob::DYING;
  m.stateTick = firstFall;
  m.speedX = speedX;
  m.bounceWait = 0;
}

// ---- Dying

void slide(Mob& m) {
  // The skill that the player has selected decides how the body slides: above id 72 it gains 5
  // every ninth tick, else it loses 1 every second tick, from 8 down to 1. Without a skill the
  // speed stays.
  auto skill = Char::ownChar()->selectedSkill;
  if (!skill || !skill->template_ || std::abs(m.speedX) <= 1) return;
  const int away = m.speedX > 0 ? 1 : -1;
  if (skill->template_->id > 72) m.speedX += tick() % 9 == 0 ? 5 * away : 0;
  else if (tick() % 2 == 0) m.speedX -= away;
}

bool isOutOfSight(int x, int y) {
  // The top isn't tested, as a body thrown up comes down again.
  return y > GameScr::getTileEndY() * TileMap::tileSize || x < GameScr::getTileStartX() * TileMap::tileSize ||
         x > GameScr::getTileEndX() * TileMap::tileSize;
}

// False if the body has just fallen out of sight.
bool updateDying(Mob& m) {
  m.hasHeadIcon = m.isHeld = m.isBurning = m.isFrozen = m.isDazed = false;
  if (MobId::sinks(m.templateId)) {
    if (mSystem::currentTimeMillis() - m.dieTime > sinkMs) m.status = Mob::GONE;
    return true;
  }
  m.stateTick++;
  m.y += m.stateTick;
  slide(m);
  m.x += m.speedX;
  m.frame = deathFrame(m);
  if (isOutOfSight(m.x, m.y)) {
    m.stateTick = m.speedX = m.x = m.y = m.hurtTicks = 0;
    m.status = Mob::GONE;
    // With no hit points, update() would set DYING again in the next tick.
    m.currentHp = m.getTemplate()->hp;
    m.frame = m.templateId < MobId::firstWithFrameTable ? 0 : std::max(0, idleFrame(m, tick()));
    return false;
  }
  if (m.bounceWait == 0 && isOnGround(m.x, m.y)) {
    // A fall at 3 turns into -3, one at 9 into -4. During the wait the ground isn't tested, so the
    // body can drop through it and out of sight.
    m.stateTick = m.stateTick < 5 ? -m.stateTick : -4;
    m.bounceWait = bounceTicks;
  }
  if (m.bounceWait > 0) m.bounceWait--;
  return true;
}

// ---- Standing and walking

int motionFrame(const Mob& m, const MobTemplate& t, int otherFrame) {
  if (m.isBoss) return sequenceFrame(m, t.moveSequence);
  return m.templateId < MobId::firstWithFrameTable ? (tick() % 4 < 2 ? 1 : otherFrame) : moveFrame(m, tick());
}

bool isRested(const Mob& m) {
  // mobId spreads the starts, so that monsters don't all set off together: 7 needs more than 17
  // ticks, and standDelay has to be over as well.
  return m.stateTick > 10 + m.mobId % 10 && mSystem::currentTimeMillis() - m.standStart >= m.standDelay;
}

void updateStand(Mob& m, const MobTemplate& t) {
  if (t.kind > 5) return;
  m.stateTick++;
  if (isFlier(t)) {
    m.frame = motionFrame(m, t, 0);
    if (m.mobId % 3 < m.stateTick) m.status = Mob::MOVING;
    return;
  }
  // A boss shows frame 1 in two of 101 ticks, else frame 0.
  m.frame = m.isBoss ? tick() % 101 < 2 : standFrame(m);
  if (isRested(m)) m.status = Mob::MOVING;
}

void updateBossStand(Mob& m, const MobTemplate& t) {
  if (t.moveSequence.empty()) return;
  m.stateTick++;
  if (tick() % 2 == 0) m.seqIndex = (m.seqIndex + 1) % t.moveSequence.size();
  m.frame = sequenceFrame(m, t.moveSequence);
  if (!isRested(m)) return;
  m.status = Mob::MOVING;
  m.stateTick = 0;
}

// Turns the monster around at the ends of its range. True if the monster was beyond one of them.
bool turnAtRange(Mob& m, const MobTemplate& t) {
  const int range = std::max(0, t.rangeMove);
  // x isn't pulled back to the limit, so a monster far outside walks home and this stays true
  // until it is inside.
  if (m.x > m.homeX + range) m.dir = -1;
  else if (m.x < m.homeX - range) m.dir = 1;
  else return false;
  return true;
}

void keepHeight(Mob& m) {
  if (m.y > m.homeY + roomBelow) m.dirY = -1;
  if (m.y < m.homeY - tick() % 10 - roomAbove) m.dirY = 1;
}

void hoverBy(Mob& m, int step) {
  const bool bobs = m.templateId >= 205 && m.templateId <= 208;
  // Templates 205 to 208 get their up and down from bobIndex in Mob::paint(), so their y stays.
  // The others move in seven of ten ticks.
  if (tick() % 10 > 2 && !bobs) {
    m.bobIndex = -1;
    m.y += step * m.dirY;
  }
  keepHeight(m);
}

void walk(Mob& m, const MobTemplate& t) {
  const bool isOddTick = tick() % 2 == 1;
  int step = t.speed;
  // Speed 1 moves on even ticks only. Speed 2 takes 2 and 1 in turn, and from 3 on an odd mobId
  // adds 1.
  if (step == 1 && isOddTick) return;
  if (step > 2) step += m.mobId % 2;
  if (step == 2 && isOddTick) step = 1;
  m.x += m.dir * step;
  const int range = std::max(0, int(t.rangeMove));
  if (randomInt(0, range) == range / 3) {
    m.status = Mob::STANDING;
    m.standStart = mSystem::currentTimeMillis();
  }
  // turnAtRange() must come first in the condition, as every walker has to turn, not just the two
  // that hide.
  if (turnAtRange(m, t) && (m.templateId == MobId::lurker || m.templateId == MobId::prowler)) {
    m.status = Mob::HIDING;
    m.stateTick = 0;
  }
  m.frame = motionFrame(m, t, 0);
}

void fly(Mob& m, const MobTemplate& t) {
  const int step = t.speed + m.mobId % 2;
  m.x += m.dir * step;
  const bool hides = m.templateId == MobId::burrower || m.templateId == MobId::digger;
  const bool hovers = t.kind == 4;
  if (turnAtRange(m, t)) {
    m.stateTick = 0;
    if (hides || !hovers) m.status = hides ? Mob::HIDING : Mob::STANDING;
  }
  if (hovers) {
    hoverBy(m, step);
  } else {
    if (tick() % 10 > 2) m.y += m.dirY * (step + (m.mobId + tick()) % 2);
    keepHeight(m);
    if (isOnGround(m.x, m.y)) {
      // In the other ticks it only touches the ground and goes up again without a rest.
      if (tick() % 10 > 5) {
        m.y = TileMap::snapToTileY(m.y);
        m.status = Mob::RESTING;
        m.stateTick = 0;
      }
      m.dirY = -1;
    }
  }
  m.frame = motionFrame(m, t, hovers ? 0 : 3);
}

void follow(Mob& m, const MobTemplate& t) {
  auto leader = m.followChar.get();
  if (!leader) return;
  const int range = std::max(0, t.rangeMove);
  const bool isWaiting = leader->state == Char::STATE_STAND || leader->state == Char::STATE_IDLE;
  int step = t.speed;
  if (isWaiting) {
    // The two flags remember which end was reached last, so the monster paces to and fro around
    // its home while the leader waits. Before the first end it keeps its direction.
    if (m.x - m.homeX >= range) m.pushLeft = true, m.pushRight = false;
    if (m.homeX - m.x >= range) m.pushRight = true, m.pushLeft = false;
    if (m.pushLeft) m.dir = -1;
    if (m.pushRight) m.dir = 1;
  } else {
    m.pushLeft = m.pushRight = false;
    if (Res::distance(m.x, m.y, leader->getX(), leader->getY()) > range) step += 2;
    turnAtRange(m, t);
  }
  m.x += m.dir * (step + m.mobId % 2);
  hoverBy(m, t.speed + m.mobId % 2);
  // The frame of a boss comes from stepAtlas() during painting.
  if (!m.isBoss) m.frame = motionFrame(m, t, 0);
}

void updateMove(Mob& m, const MobTemplate& t) {
  // Comes before the freeze, or a dead monster that is frozen would not fall.
  if (m.isDying) {
    auto hurter = m.hurtBy.get();
    return fall(m, hurter ? 8 * hurter->dir : 0);
  }
  if (m.isFrozen || isFrozenByPlayer()) return;
  if (m.isHeld || m.isDazed) {
    m.frame = 0;
    return;
  }
  if (t.kind == 0) {
    if (m.templateId == MobId::hider) m.status = Mob::HIDING;
    m.frame = 0;
  } else if (t.kind <= 3) {
    walk(m, t);
  } else if (t.kind == 4 && m.templateId > 235) {
    follow(m, t);
  } else if (t.kind <= 5) {
    fly(m, t);
  }
}

void updateHurt(Mob& m) {
  const bool isDead = m.isDying || m.currentHp == 0;
  // The flinch is held while the player's setting freezes monsters, but a dead one must go on to
  // its fall.
  if (isFrozenByPlayer() && !isDead) return;
  m.frame = hurtFrame(m);
  if (--m.hurtTicks > 0) return;
  auto hurter = m.hurtBy.get();
  m.hurtBy = nullptr;
  m.hurtTicks = 0;
  if (isDead) return fall(m, hurter ? 8 * hurter->dir : 0);
  m.status = Mob::MOVING;
  if (hurter) {
    // This faces the one who hit it, provided that he faced the monster. Up to 23 pixels away it
    // stays there instead of moving on.
    m.dir = -hurter->dir;
    if (std::abs(m.x - hurter->getX()) <= 23) m.status = Mob::STANDING;
  }
  m.speedX = m.bounceWait = m.stateTick = 0;
}

void updateResting(Mob& m) {
  m.frame = 0;
  if (++m.stateTick <= 40 + m.mobId % 5) return;
  m.y -= 2;
  m.status = Mob::MOVING;
  m.stateTick = 0;
}

void updateDropping(Mob& m) {
  m.y += ++m.stateTick;
  if (m.y < m.homeY) return;
  m.y = m.homeY;
  m.status = Mob::MOVING;
  m.stateTick = 0;
}

void updateHiding(Mob& m) {
  if (const int frame = riseFrame(m, tick()); frame >= 0) m.frame = frame;
  if (m.frame == 1) m.status = Mob::HIDDEN;
}
}  // namespace

void Mob::updateState() {
  auto t = getTemplate();
  // hurtTicks counts in these two states only; what is left from one that was cut short is
  // dropped.
  if (status != HURT && status != ATTACKING) hurtTicks = 0;
  switch (status) {
    case STANDING: return isBoss && templateId > 210 ? updateBossStand(*this, *t) : updateStand(*this, *t);
    case ATTACKING: return updateMobAttack(*this, *t);
    case RESTING: return updateResting(*this);
    case MOVING:
      // The index steps only for a boss and on every fourth tick, because && stops before the ++
      // otherwise. With an empty sequence it goes back to 0.
      if (isBoss && tick() % 4 == 0 && ++seqIndex >= t->moveSequence.size()) seqIndex = 0;
      return updateMove(*this, *t);
    case DROPPING: return updateDropping(*this);
    case HURT: return updateHurt(*this);
    case HIDDEN: frame = 0; return;
    case HIDING: return updateHiding(*this);
    default: return;
  }
}

void Mob::update() {
  if (!checkImages()) return;
  const bool waitsForPrey = templateId == MobId::lurker || templateId == MobId::burrower || templateId == MobId::digger;
  // Repeated in each tick, so these go back into hiding as soon as they have no target, even out
  // of an attack.
  if (waitsForPrey && !targetChar) status = HIDDEN;
  // An attack that was cut short, as by a flinch, still does its damage.
  if (status != ATTACKING && hitPending) deliverDamage(*this);

  const bool hasNoHp = currentHp <= 0 && mobId != -1;
  // A monster that dies in a flinch finishes it first; updateHurt() then lets it fall.
  const bool isFlinching = status == HURT && isDying;
  if (hasNoHp && !isFlinching) status = DYING;
  if (status != DYING) updateState();
  else if (!updateDying(*this)) return updateEffects(1, status);

  updateMobShot(*this);
  if (removeWhenDead && currentHp <= 0) GameScr::getMobs().removeElement(self(this));
  updateEffects(1, status);
}

void Mob::startHurt() {
  if (currentHp <= 0) return;
  hurtTicks = hurtLength;
  status = HURT;
}

void Mob::startDie() {
  currentHp = 0;
  // paintSinking() and updateDying() measure the sinking from here.
  dieTime = mSystem::currentTimeMillis();
  isDying = true;
  if (status != HURT || !hurtBy) fall(*this, -4 * dir);  // otherwise it falls after the flinch, see updateHurt()
}
