// Updates a character in each tick.
#include "base/guard.h"
#include "platform/mSystem.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/Effect.h"
#include "world/camera.h"
#include "world/characters/char_look.h"
#include "world/characters/char_steps.h"
#include "world/effects/Arrow.h"
#include "world/effects/hits.h"
#include "world/items/Item.h"
#include "world/monsters/Mob.h"
#include "world/surroundings.h"

namespace {
constexpr int petSlot = 10;
constexpr int edge = 10;
constexpr int rootedMs = 2000;

// Removes the pet if the equipment is known and the pet's slot is empty.
void dropPet(Char& c) {
  if (c.pet && c.body.size() > petSlot && !c.body[petSlot]) c.pet = nullptr;
}

void countFightMark(Char& c) {
  if (GameCanvas::gameTick % 2 != 0 || c.fightMark <= 0) return;
  const bool isMarkOver = c.fightMark == 61 || c.fightMark == 31;
  c.fightMark = isMarkOver ? 0 : c.fightMark - 1;
}

// Adds in 64 bits, because some characters have the highest HP that an int can hold.
void addPoints(int& points, std::int64_t more, int most) { points = int(std::min(points + more, std::int64_t(most))); }

void applyEffect(Char& c, const Effect& e) {
  switch (e.template_->type) {
    case 0:
    case 12:
      if (!GameCanvas::blinkShort) return;
      addPoints(c.hp, e.param, c.maxHp);
      addPoints(c.mp, e.param, c.maxMp);
      return;
    case 4:
    case 17:
      if (GameCanvas::blinkShort) addPoints(c.hp, e.param, c.maxHp);
      return;
    case 7: c.hasStunEffect = true; return;
    case 13:
      if (GameCanvas::blinkShort) c.hp = std::max(1, c.hp - int(std::int64_t(c.maxHp) * 3 / 100));
      return;
    default: return;
  }
}

void regenerate(Char& c) {
  for (auto& e : c.effects)
    if (!e->isOver()) applyEffect(c, *e);
  c.stunTick = c.hasStunEffect ? c.stunTick + 1 : 0;
  const bool isTime = GameCanvas::blinkLong;
  addPoints(c.hp, isTime ? std::max(0, c.hpRegen) : 0, c.maxHp);
  addPoints(c.mp, isTime ? std::max(0, c.mpRegen) : 0, c.maxMp);
}

void leadCamera(const Char& c) {
  GameScr::setCameraTargetX(c.x + c.dir * GameScr::viewWidth / 6 - GameScr::viewWidth / 2);
  GameScr::setCameraTargetY(c.y - GameScr::viewHeight * 2 / 3);
}

void stayInMap(Char& c) {
  const int width = TileMap::getPixelWidth();
  if (width <= 2 * edge) return;
  const int inside = std::clamp(c.getX(), edge, width - edge);
  if (inside != c.x) c.vx = 0;
  c.x = inside;
}

// Called when a dead character has HP again without a message about its revival.
void getUp(Char& c) {
  if (c.state == Char::STATE_DYING) c.x = c.stateArgA, c.y = c.stateArgB;  // the body was still sliding to this place
  c.setStand();
  c.stateTick = c.stateArgA = c.stateArgB = c.vx = c.vy = 0;
  if (c.isOwn) runEvent(Moment::Revived);
}

// False if the next map was requested just now, because the character is at an exit.
bool updateOwn(Char& c) {
  if (auto focus = c.charFocus.get(); focus && !GameScr::getCharsInMap().contains(focus)) c.charFocus = nullptr;
  stayInMap(c);
  if (requestMapChangeAtExit()) return false;
  if (c.isRooted && mSystem::currentTimeMillis() - c.rootedSince >= rootedMs) c.isRooted = false;
  walkToTarget(c);
  syncAtRest(c);
  return true;
}

// Puts another player at the last position that the server has sent, after all its moves were shown.
void moveToServerPosition(Char& c) {
  if (!c.moveQueue.isEmpty() || c.currentMove || c.serverX == 0 || c.serverY == 0) return;
  c.x = c.serverX;
  c.y = c.serverY;
  if (c.hp > 0) c.state = Char::STATE_IDLE;
}
}  // namespace

void Char::update() {
  stepCostumes(*this);
  prevX = getX();
  prevY = getY();
  dropPet(*this);
  syncPosition();
  guard("companions", [&] { followOwner(*this); });
  hasStunEffect = false;
  countFightMark(*this);
  updateSkillAnimation(*this);
  if (auto flying = arrow) flying->update();
  stepHits(*this);
  stepMount(*this);
  if (hp > 0) regenerate(*this);
  if (isDead() && hp > 0) getUp(*this);
  if (cameraFollow) leadCamera(*this);
  if (isOwn && !updateOwn(*this)) return;
  const bool isWaiting = state == STATE_STAND || state == STATE_IDLE;
  if (!isOwn && isWaiting && !followQueue(*this)) return;
  updateMotion(*this);
  if (!isOwn) moveToServerPosition(*this);
  blinkTick = blinkTick >= 5 ? 0 : blinkTick + 1;
  dropToGround(*this);
  updateEffects(0, state);
  if (costumes[COSTUME_MOUNT].id > 0) isRidingA = isRidingB = isRidingFramed = false;
  updateMountFrame(*this);
  stepRider(*this);
  stepOrnaments(*this);
  updateMountEffectPart(*this);
  if (castFrame >= 0) frame = castFrame;
}
