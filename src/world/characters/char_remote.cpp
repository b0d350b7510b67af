// Moves other players from point to point, as the server sends the points.
#include <algorithm>
#include <cstdlib>

#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/characters/MovePoint.h"
#include "world/characters/char_steps.h"

namespace {
constexpr int longestQueue = 5;
// This tolerance is needed because approach() rounds down: halfway from 103 to 104 is 103 again,
// so a gap of one pixel would never close.
constexpr int near = 3;

bool isOnGround(int x, int y) { return TileMap::hasTileBits(x, y, TileMap::TILE_GROUND); }

void face(Char& c, int x) {
  if (x != c.x) c.dir = x < c.x ? -1 : 1;
}

// Halves the horizontal gap on each call: a walk from x 0 to 40 passes 20, 30, 35 and 37. There
// the gap is within the tolerance, and arrive() sets the exact point.
void approach(Char& c, const MovePoint& p) {
  if (c.y == p.y) {
    c.frame = GameCanvas::gameTick % 5 + 2;
  } else if (c.y < p.y) {
    c.frame = 12;
    c.vy = std::max(c.vy, 0);
    c.y += c.vy;
    if (isOnGround(c.x, c.y)) dustOnBothSides(c);
    // The fall gets faster by one pixel per call. From a speed of 16 on, the remaining height is
    // halved as well.
    if (c.vy++ >= 16) c.y = (c.y + p.y) / 2;
  } else {
    c.frame = 7;
    c.y = (c.y + p.y) / 2;
  }
  c.x = (c.x + p.x) / 2;
}

void arrive(Char& c) {
  c.x = c.currentMove->x;
  c.y = c.currentMove->y;
  c.currentMove = nullptr;
  if (isOnGround(c.x, c.y)) {
    c.setStand();
    dustOnBothSides(c);
  } else {
    c.state = Char::STATE_FALL;
    c.vy = 0;
  }
}

void startNextMove(Char& c) {
  auto p = c.moveQueue.firstElement();
  c.moveQueue.removeElementAt(0);
  const int distance = std::abs(c.x - p->x);
  switch (p->status) {
    case Char::STATE_RUN:
      face(c, p->x);
      c.vy = 0;
      c.vx = 5 * c.dir;
      break;
    case Char::STATE_JUMP: dustOnBothSides(c); [[fallthrough]];
    case Char::STATE_FALL:
      face(c, p->x);
      c.vy = p->status == Char::STATE_JUMP ? -10 : 0;
      // The speed grows with the distance: 90 pixels give 10, and fewer than 9 give 0.
      c.vx = c.dir * (distance / 9);
      break;
    // Any other status, such as STATE_STAND, puts the player on the point at once and leaves its
    // state as it is.
    default:
      c.x = p->x;
      c.y = p->y;
      c.currentMove = nullptr;
      return;
  }
  c.state = p->status;
  c.currentMove = p;
}

void breathe(Char& c) {
  if (!c.currentMove && c.frame > 1 && c.frame < 8) c.frame = 0;  // the player has stopped running
  if (c.frame >= 8 && c.frame <= 11) {
    c.frame = c.frame == 11 ? 8 : c.frame + 1;
    if (++c.stateTick <= 5) return;
    c.frame = 0;
  }
  if (c.frame > 1) return;
  // A cycle of eleven calls: frame 1 for six of them, then frame 0 for five.
  c.stateTick++;
  c.frame = c.stateTick < 7 ? 1 : 0;
  if (c.stateTick > 10) c.stateTick = 0;
}
}  // namespace

void Char::queueMoveTo(int toX, int toY) {
  const int dx = toX - getX(), dy = toY - getY();
  int status = STATE_RUN;
  if (dy != 0) {
    status = dy > 0 ? STATE_FALL : STATE_JUMP;
  } else if (dx == 0) {
    status = STATE_STAND;
  } else if (!moveQueue.isEmpty()) {
    // Water is looked up at the point where the queue ends so far, not at the new one.
    const auto last = moveQueue.lastElement();
    const bool isInWater = TileMap::hasTileBits(last->x, last->y, TileMap::TILE_WATER);
    if (isInWater && last->y % TileMap::tileSize >= 9) status = STATE_WATER_RUN;
  }
  moveQueue.addElement(make<MovePoint>(toX, toY, status));
  // Char::update() calls followQueue() only for a standing or idle player, so this state lets the
  // new point be picked up.
  state = STATE_IDLE;
}

bool followQueue(Char& c) {
  const auto p = c.currentMove;
  const bool isFar = p && (std::abs(c.x - p->x) > near || std::abs(c.y - p->y) > near);
  if (isFar) {
    approach(c, *p);
  } else {
    if (p) arrive(c);
    // Checked after arrive(): five waiting points are still walked one by one, but with six the
    // player skips to the last.
    if (c.moveQueue.size() > longestQueue) {
      auto last = c.moveQueue.lastElement();
      c.x = last->x;
      c.y = last->y;
      c.moveQueue.removeAllElements();
      c.currentMove = nullptr;
      c.state = Char::STATE_IDLE;
      return false;
    }
    if (!c.moveQueue.isEmpty()) startNextMove(c);
  }
  if (c.state == Char::STATE_IDLE) breathe(c);
  c.anchorX = c.x;
  c.anchorY = c.y;
  mountAtRest(c);
  return true;
}

void dropToGround(Char& c) {
  if (c.isOwn) return;
  const bool hangs = c.frame == 12 && c.prevX == c.getX() && c.prevY == c.getY();
  if (!hangs && !(c.frame == 0 && !isOnGround(c.x, c.y))) {
    c.ticksInAir = 0;
    return;
  }
  // The player has to hang for two ticks in a row, because a tick without hanging resets the
  // count.
  if (++c.ticksInAir < 2) return;
  int depth = 0;
  while (depth < 150 && !isOnGround(c.x, c.y + depth)) depth += TileMap::tileSize;
  if (depth >= 150) return;
  const int floor = TileMap::snapToTileY(c.y + depth);
  // Points that are still waiting could pull the player back into the air.
  c.moveQueue.removeAllElements();
  c.currentMove = nullptr;
  if (floor > c.y) {
    c.y += (floor - c.y + TileMap::tileSize) / 2;
    c.serverX = c.serverY = 0;  // otherwise moveToServerPosition() would lift the player again
    if (!c.isRidingA && !c.isRidingB && !c.isRidingFramed) c.frame = 12;
  } else {
    c.vx = c.vy = c.stateTick = c.stateArgA = 0;
    c.state = Char::STATE_STAND;
    c.ticksInAir = c.stateArgB = c.serverX = c.serverY = 0;
    c.y = floor + TileMap::tileSize;
  }
  c.anchorY = c.y;
}
