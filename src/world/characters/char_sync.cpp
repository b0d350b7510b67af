// Tells the server where the player's character is, and moves the character by itself: through exits, to a target, or
// to any place at once.
#include <algorithm>
#include <cstdlib>

#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/characters/MovePoint.h"
#include "world/characters/char_steps.h"
#include "world/characters/own_action.h"
#include "world/typed_values.h"

namespace {
constexpr int syncMs = 250, restMs = 500, exitMs = 2000;
constexpr int pixelsPerSpeed = 12;
constexpr int reached = 10;
constexpr int stride = 50;
constexpr int beyondEdge = 200;  // exits may be a little outside of the map

// The last request to change the map. If the server refuses, the character may still stand in the exit; then the next
// request has to wait.
struct AskedExit {
  int map = -1;
  std::int64_t at = 0;
};

void sendMove(int x, int y) {
  if (auto service = Service::GetCurrent()) service->sendMove(x, y);
}
}  // namespace

void Char::syncPosition() {
  if (!isOwn || hp <= 0) return;
  const auto now = mSystem::currentTimeMillis();
  const int dx = std::abs(lastSentX - x), dy = std::abs(lastSentY - y);
  const bool hasMoved = dx > 0 || dy > 0;
  const bool isFar = dx >= pixelsPerSpeed * std::max(1, speed);
  if (TypedValues::runSpeed > 0 || (hasMoved && (isFar || now - lastSyncTime >= syncMs))) moveSendPending = true;
  if (!moveSendPending) return;
  moveSendPending = false;
  sendMove(x, y);
  lastSyncTime = now;
  lastSentX = x;
  lastSentY = y;
}

void syncAtRest(Char& c) {
  const auto now = mSystem::currentTimeMillis();
  if (c.state != Char::STATE_STAND && c.state != Char::STATE_IDLE) {
    c.lastStopTime = now;
    c.stopSyncPending = true;
  } else if (c.stopSyncPending && now - c.lastStopTime > restMs) {
    c.moveSendPending = true;
    c.stopSyncPending = false;
    c.lastStopTime = now;
  }
}

bool requestMapChangeAtExit() {
  auto own = Char::ownChar();
  if (own->isDead() || Char::isMapChangeRequested() || !own->isInWaypoint()) return false;
  auto& asked = tab<AskedExit>();
  const int map = TileMap::getMapId();
  if (asked.map == map && steadyMs() - asked.at < exitMs) return false;
  asked = {map, steadyMs()};
  own->moveSendPending = true;
  if (auto service = Service::GetCurrent()) service->requestChangeMap();
  Char::setMapLoading(true);
  Char::setMapChangeRequested(true);
  awaited::begin(awaited::Place);
  GameCanvas::clearGameKeys();
  return true;
}

void walkToTarget(Char& c) {
  if (!GameScr::canWalk()) c.currentMove = nullptr;
  if (!c.currentMove || (c.state != Char::STATE_STAND && c.state != Char::STATE_RUN)) return;
  c.state = Char::STATE_RUN;
  const int distance = c.currentMove->x - c.x;
  c.dir = distance >= 0 ? 1 : -1;
  if (std::abs(distance) <= reached) {
    c.currentMove = nullptr;
    c.vx = std::clamp(c.vx, -reached, reached);  // a fast character would slide far past the target
    return;
  }
  c.vx = std::min(c.getSpeed(), std::abs(distance)) * c.dir;
  c.vy = 0;
}

bool Char::stepTo(int toX, int toY) {
  if (GameScr::isHutPickActive()) return false;
  auto own = ownChar();
  if (own->isDead()) return false;  // the server ignores moves of a dead character
  if (toX == -1) toX = own->x;
  if (toY == -1) toY = own->y;
  if (toX == own->x && toY == own->y) return false;
  const auto isNear = [](int at, int size) { return at >= -beyondEdge && at <= size + beyondEdge; };
  if (!isNear(toX, TileMap::getPixelWidth()) || !isNear(toY, TileMap::getPixelHeight())) return false;
  const bool isInWater = TileMap::hasTileBits(toX, toY - 12, TileMap::TILE_WATER);
  const int row = isInWater ? TileMap::snapToTileY(toY) - TileMap::tileSize : toY;
  const int step = own->x < toX ? stride : -stride;
  int px = own->x;
  do {
    sendMove(px, TileMap::findFreeStandY(px, row));
    px += step;
  } while (step > 0 ? px < toX : px > toX);
  sendMove(toX, toY);
  own->x = own->lastSentX = toX;
  own->y = own->lastSentY = toY;
  return true;
}

bool Char::stepToStandPoint(int toX, int toY) {
  auto own = ownChar();
  int standX = 0, standY = 0;
  return TileMap::findStandPoint(toX == -1 ? own->x : toX, toY == -1 ? own->y : toY, standX, standY) &&
         stepTo(standX, standY);
}
