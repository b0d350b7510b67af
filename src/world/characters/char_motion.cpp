// Moves characters on the map, between its walls and floors. Each state has a function, such as standing, running,
// jumping, falling, swimming and dying. char_remote.cpp gives other players their next point.
#include <algorithm>
#include <cstdlib>

#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/characters/MovePoint.h"
#include "world/characters/char_steps.h"
#include "world/characters/own_action.h"
#include "world/effects/ServerEffect.h"
#include "world/effects/dust.h"
#include "world/surroundings.h"

namespace {
using namespace TileMap;

constexpr int fastestFall = 20;
constexpr int graveAnimation = 60, mountDust = 120;

int tick() { return GameCanvas::gameTick; }
bool isOnGround(int x, int y) { return hasTileBits(x, y, TILE_GROUND); }

void startDust(int side, int x, int y) {
  if (ClientManager::isOnScreen()) GameCanvas::startDust(side, x, y);
}

void towardZero(int& v) { v += v > 0 ? -1 : v < 0 ? 1 : 0; }

void clearMotion(Char& c) { c.vx = c.vy = c.stateTick = c.stateArgA = 0; }

// Ends the move of another player, which then waits for its next point.
void endMove(Char& c) {
  c.state = Char::STATE_IDLE;
  clearMotion(c);
}

void startFall(Char& c) {
  c.state = Char::STATE_FALL;
  c.stateArgA = 0;
  c.vy = 1;
  c.stateTick = 0;
}

// ---- Walls and ceilings

bool isWallAhead(const Char& c, int y) {
  return c.dir > 0 ? hasTileBits(c.x + c.sideExtent, y, TILE_WALL_LEFT)
                   : hasTileBits(c.x - c.sideExtent - 1, y, TILE_WALL_RIGHT);
}

// True if the character walks to a target and the wall ahead is only one tile high. The character then jumps onto it.
bool isStepAhead(const Char& c) { return c.currentMove && !isWallAhead(c, c.y - tileSize - 1); }

void stopAtWall(Char& c) {
  c.vx = 0;
  c.x = c.dir > 0 ? snapToTileX(c.x + c.sideExtent) - c.sideExtent
                  : snapToTileX(c.x - c.sideExtent - 1) + tileSize + c.sideExtent;
}

// In the air, a wall stops a character unless the character is already past the middle of the wall's tile.
void stopAtWallInAir(Char& c) {
  const int ahead = c.x + c.dir * c.sideExtent, wall = snapToTileX(ahead);
  if (c.dir > 0 && hasTileBits(ahead, c.y - 1, TILE_WALL_LEFT) && wall + 12 >= c.x) {
    c.x = wall - c.sideExtent;
    c.vx = 0;
  } else if (c.dir < 0 && hasTileBits(ahead, c.y - 1, TILE_WALL_RIGHT) && c.x >= wall + 12) {
    c.x = snapToTileX(ahead + tileSize) + c.sideExtent;
    c.vx = 0;
  }
}

// Moves a character sideways, in steps of at most half a tile. At a high speed that the player has typed, it would
// otherwise pass through walls.
template <class F>
void moveSideways(Char& c, int way, F isStopped) {
  constexpr int step = tileSize / 2;
  for (;;) {
    const int now = std::clamp(way, -step, step);
    c.x += now;
    way -= now;
    if (way == 0 || (c.isOwn && isStopped())) return;
  }
}

void flySideways(Char& c) {
  moveSideways(c, c.vx, [&] {
    stopAtWallInAir(c);
    return c.vx == 0;
  });
}

bool isUnderCeiling(const Char& c) { return c.y > c.height && hasTileBits(c.x, c.y - c.height, TILE_CEILING); }

// Limits the speed of another player, so that it doesn't run past its next point.
void limitSpeedToMovePoint(Char& c) {
  if (c.isOwn || !c.currentMove) return;
  const int d = c.currentMove->x - c.x;
  const bool isAway = (d > 0 && c.vx < 0) || (d < 0 && c.vx > 0);
  if (isAway || std::abs(c.vx) > std::abs(d)) c.vx = d;
}

// Lowers the plank of a bridge under the feet, and raises those beside it again.
void pressTiles(const Char& c) {
  if (GameCanvas::isReduced()) return;
  const int below = c.y + 1, above = c.y - 2;
  if (hasTileBits(c.x, below, TILE_BRIDGE)) {
    setTileBitsAt(c.x, below, TILE_SAG);
    setTileBitsAt(c.x, above, TILE_SAG);
  }
  for (int x : {c.x - tileSize, c.x + tileSize}) {
    if (!hasTileBits(x, below, TILE_SAG)) continue;
    clearTileBitsAt(x, below, TILE_SAG);
    clearTileBitsAt(x, above, TILE_SAG);
  }
}

// ---- The states

void stand(Char& c) {
  c.vx = c.vy = 0;
  c.stateTick = c.stateTick >= 30 ? 0 : c.stateTick + 1;
  c.frame = c.stateTick % 15 > 4 ? 1 : 0;
  c.anchorX = c.x;
  c.anchorY = c.y;
  pressTiles(c);
  mountAtRest(c);
}

void raiseDust(const Char& c) {
  if (!c.isRidingB && !c.isRidingFramed) startDust(c.dir, c.x - c.dir * 8, c.y);
  else if (tick() % 5 == 0) ServerEffect::addAtFacing(mountDust, c.x - c.dir * 32, c.y, 0, c.dir);
}

void run(Char& c) {
  auto move = c.isOwn ? Ref<MovePoint>() : c.currentMove;
  const int distance = move ? std::abs(c.x - move->x) : 0;
  c.stateTick = c.stateTick >= 9 ? 0 : c.stateTick + 1;
  c.frame = c.stateTick / 2 + 2;
  moveSideways(c, hasTileBits(c.x, c.y - 1, TILE_WATER) ? c.vx >> 1 : c.vx,
               [&] { return isWallAhead(c, c.y - c.midOffset); });
  if (isWallAhead(c, c.y - c.midOffset)) {
    if (!c.isOwn) {
      endMove(c);
    } else if (GameScr::getAutoAttackState() == 1) {
      c.state = Char::STATE_JUMP;
      c.vy -= 10;
      return;
    } else {
      stopAtWall(c);
      if (isStepAhead(c)) return GameScr::jump(0);
      c.currentMove = nullptr;  // the character's target is behind the wall
    }
  }
  mountRunning(c);
  if (c.isOwn && c.vx == 0) c.setStand();
  if (c.isOwn) towardZero(c.vx);
  if (!isOnGround(c.x, c.y)) {
    c.stateArgA = 0;
    if (c.isOwn) {
      c.frame = 7;
      c.state = Char::STATE_FALL;
      c.vx = 3 * c.dir;
    } else {
      endMove(c);
    }
  }
  if (move && std::abs(c.x - move->x) > distance) endMove(c);
  raiseDust(c);
  pressTiles(c);
  showMountClassEffect(c);
}

void jump(Char& c) {
  if (GameScr::getAutoAttackState() == 1 || (c.isOwn && c.currentMove)) c.vx = 5 * c.dir;
  mountJumping(c);
  flySideways(c);
  c.y += c.vy;
  if (c.y < 0) c.y = c.vy = 0;
  else c.vy++;
  limitSpeedToMovePoint(c);
  c.frame = c.stateTick == 0 ? 7 : 23;
  if (c.canAirJump && c.vy >= -3 && c.vy <= 0) c.frame = 11 + c.vy;  // turns over at the top of the jump
  stopAtWallInAir(c);
  if (c.vy == 0) {
    if (!c.isOwn) {
      endMove(c);
    } else {
      c.jumpTopY = c.y;
      startFall(c);
      c.stateArgA = c.canAirJump;
    }
  }
  if (c.isOwn && requestMapChangeAtExit()) return runEvent(Moment::JumpedOut);
  if (isUnderCeiling(c)) c.isOwn ? startFall(c) : endMove(c);
  if (!c.isOwn && c.currentMove && c.y < c.currentMove->y) endMove(c);
}

void land(Char& c) {
  clearMotion(c);
  if (c.isOwn) {
    c.jumpTopY = 0;
    c.setStand();
  } else {
    c.state = Char::STATE_IDLE;
    c.frame = 0;
  }
  dustOnBothSides(c);
}

bool enterWater(Char& c, int depth, int state) {
  if (!hasTileBits(c.x, c.y, TILE_WATER) || c.y % tileSize <= depth) return false;
  c.state = state;
  c.vx = 2 * c.dir;
  c.vy /= 4;
  c.y = snapToTileY(c.y) + 12;
  return true;
}

void fall(Char& c) {
  if (c.y + 4 >= getPixelHeight()) {
    c.state = Char::STATE_STAND;
    c.vx = c.vy = 0;
    return;
  }
  if (c.y % tileSize == 0 && isOnGround(c.x, c.y)) return land(c);
  if (c.y < c.jumpTopY) c.jumpTopY = 0;  // jumpTopY belongs to an earlier, lower jump
  limitSpeedToMovePoint(c);
  flySideways(c);
  c.y += c.vy;
  if (c.vy < fastestFall) c.vy++;
  stopAtWallInAir(c);
  const int floor = snapToTileY(c.y + 3);
  if (c.vy > 4 && (c.jumpTopY == 0 || floor >= c.jumpTopY) && isOnGround(c.x, c.y + 3)) {
    c.y = floor;
    return land(c);
  }
  static constexpr std::array turning{10, 9, 8, 11};
  c.frame = 12;
  if (c.stateArgA == 1 && c.vy >= 0 && c.vy <= 3) c.frame = turning[std::size_t(c.vy)];
  else if (c.vy > 6 && enterWater(c, 8, Char::STATE_WATER_RUN)) return;
  if (c.isOwn) return;
  if (isOnGround(c.x, c.y + 1)) c.frame = 0;
  if (c.currentMove && c.y > c.currentMove->y) endMove(c);
}

// The body flies up, then slides to the place where it will lie.
void die(Char& c) {
  c.stateTick++;
  c.frame = 21;
  c.x += (c.stateArgA - c.x) / 4;
  c.y += c.stateTick <= 7 ? c.stateTick - 10 : (c.stateArgB - c.y) / 4;
  if (std::abs(c.stateArgA - c.x) > 3 || std::abs(c.stateArgB - c.y) > 9) return;
  c.x = c.stateArgA;
  c.y = c.stateArgB;
  c.state = Char::STATE_DEAD;
  c.playCharEffectA(graveAnimation);
  if (c.isOwn) runEvent(Moment::Died);
}

void runOnWater(Char& c) {
  if (!hasTileBits(c.x, c.y, TILE_WATER)) c.state = Char::STATE_FALL;
  c.stateTick = c.stateTick >= 4 ? 0 : c.stateTick + 1;
  c.frame = c.stateTick + 2;
  if (isWallAhead(c, c.y - 1)) stopAtWall(c);
  c.x += c.vx;
  if (c.vx == 0 && c.state == Char::STATE_WATER_RUN) {
    c.state = Char::STATE_SINK;
    if (c.isOwn && mSystem::currentTimeMillis() - c.createdAt >= Char::sendGraceMs) c.moveSendPending = true;
  }
  towardZero(c.vx);
  startDust(c.dir, c.x - c.dir * 8, c.y);
}

// Lets a character drown. If it is the player's, sends its position first, because nothing is sent for a character
// without HP.
void drown(Char& c) {
  auto service = c.isOwn ? Service::GetCurrent() : Ref<Service>();
  if (service) service->sendMove(c.x, c.y);
  c.hp = 0;
  c.stateArgA = c.x;
  c.stateArgB = c.y;
  c.stateTick = 0;
  c.state = Char::STATE_DYING;
}

void sink(Char& c) {
  c.y += c.vy;
  if (c.vy < fastestFall && tick() % 2 == 0) c.vy++;
  c.frame = 7;
  const bool isInMap = c.y < getPixelHeight();
  if (isInMap && isOnGround(c.x, c.y)) {
    c.setStand();
    clearMotion(c);
    c.y = snapToTileY(c.y);
  } else if (!isInMap || hasTileBits(c.x, c.y, TILE_DEADLY)) {
    drown(c);
  }
}

// Lets a gliding character come down slowly. True if it has reached water or something deadly.
bool glideDown(Char& c) {
  if (c.vy >= fastestFall) c.vy = 3;
  else if (c.stateTick % 5 == 0) c.vy++;
  c.vy = std::min(c.vy, 3);
  const int floor = snapToTileY(c.y + 3);
  if (isOnGround(c.x, c.y + 3) && floor >= c.y) {
    c.vx = c.vy = 0;
    c.y = floor;
  }
  if (enterWater(c, 8, Char::STATE_SINK)) return true;
  if (!hasTileBits(c.x, c.y, TILE_DEADLY)) return false;
  c.state = Char::STATE_SINK;
  return true;
}

void glide(Char& c) {
  c.stateTick++;
  const int ahead = c.x + c.dir * c.sideExtent;
  if (hasTileBits(ahead, c.y - c.midOffset, c.dir > 0 ? TILE_WALL_LEFT : TILE_WALL_RIGHT)) c.vx = 0;
  if (isUnderCeiling(c)) {
    if (isOnGround(c.x, c.y)) c.y = snapToTileY(c.y);
    else startFall(c);
  }
  c.x += c.vx;
  c.y += c.vy;
  if (c.y < 0) c.y = c.vy = 0;
  if (c.vy < 0) c.vy = c.vy == -1 ? 1 : c.vy + 1;
  else if (c.vy > 0 && glideDown(c)) return;
  if (c.vy == 0 && !isOnGround(c.x, c.y)) {
    startFall(c);
    c.vy = 0;
    c.vx = c.dir * (c.getSpeed() / 2);
  }
  towardZero(c.vx);
}
}  // namespace

void dustOnBothSides(const Char& c) {
  startDust(-1, c.x + 8, c.y);
  startDust(1, c.x - 8, c.y);
}

void updateMotion(Char& c) {
  if (c.hitFlash > 0) {
    c.frame = 21;
    c.hitFlash--;
    return;
  }
  updateMountTrail(c);
  switch (c.state) {
    case Char::STATE_STAND: return stand(c);
    case Char::STATE_RUN: return run(c);
    case Char::STATE_JUMP: return jump(c);
    case Char::STATE_FALL: return fall(c);
    case Char::STATE_DYING: return die(c);
    case Char::STATE_IDLE:
      if (c.frame == 21) c.frame = 0;
      return;
    case Char::STATE_WATER_RUN: return runOnWater(c);
    case Char::STATE_SINK: return sink(c);
    case Char::STATE_GLIDE: return glide(c);
    default: return;
  }
}

void Char::startDying(int toX, int toY) {
  if (isOwn) {
    setMapLoading(false);  // a dead character doesn't get to the next map
    setMapChangeRequested(false);
    for (auto& c : GameScr::getCharsInMap()) c->huntCharId = nobody;
  }
  hp = 0;
  moveQueue.removeAllElements();
  currentMove = nullptr;
  stateArgA = toX;
  stateArgB = toY;
  state = STATE_DYING;
  stateTick = 0;
  duelCharId = huntCharId = nobody;
}
