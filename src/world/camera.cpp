#include "world/camera.h"

#include <algorithm>

#include "base/random.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "ui/mScreen.h"
#include "world/characters/Char.h"
#include "world/effects/hit_effects.h"

namespace {
constexpr int left = 24;         // the camera doesn't show the outermost column of tiles
constexpr int bottomStrip = 60;  // lets the view reach below the last row of tiles
constexpr int shakeTicks = 21;
using namespace GameScr;

struct State {
  CAMERA_STATE(TAB_FIELD)
  Moving camera;
  int ground = 0;  // y of the map's usual ground
};

// Keeps the camera inside the map. A map that is narrower than the view is shown in the middle of the view.
int insideX(int x) {
  const int right = getCameraMaxX();
  return right < left ? (left + right) / 2 : std::clamp(x, left, right);
}
int insideY(int y) { return std::min(std::max(y, 0), getCameraMaxY()); }

void setSizes() {
  viewWidth = GameCanvas::width;
  viewHeight = GameCanvas::height;
  viewHalfWidth = viewWidth / 2;
  viewHalfHeight = viewHeight / 2;
  viewTwoThirdsHeight = 2 * viewHeight / 3;
}

bool shake() {
  auto& shake = getCameraShake();
  if (!shake.isOn || GameCanvas::isReduced()) return false;
  setCameraX(getCameraX() + randomInt(-7, 7));
  if (++shake.ticks >= shakeTicks) shake = {};
  return true;
}

bool isFar(int from, int to, int view) { return std::abs(to - from) > std::max(left, view / 2); }

// Moves the camera a quarter of the way to its target: in whole pixels sideways, in 1/16 pixels up and down.
void ease() {
  const int dx = getCameraTargetX() - getCameraX();
  const int step = std::abs(dx) <= 3 ? (dx > 0) - (dx < 0) : dx / 4;
  if (step != 0) setCameraX(insideX(getCameraX() + step));
  if (getCameraTargetY() == getCameraY()) return;
  setCameraYSpeed((getCameraTargetY() - getCameraY()) * 4);
  const int moved = getCameraYRemainder() + getCameraYSpeed();
  setCameraY(insideY(getCameraY() + (moved >> 4)));
  setCameraYRemainder(moved & 15);
}
}  // namespace

namespace GameScr {
CAMERA_STATE(TAB_DEFINE)
Moving& getCamera() { return tab<State>().camera; }
int getCameraX() { return getCamera().paintedX(); }
int getCameraY() { return getCamera().paintedY(); }
void setCameraX(int x) { getCamera().x = x; }
void setCameraY(int y) { getCamera().y = y; }

void loadCamera() {
  if (ClientManager::isOnScreen()) setSizes();
  setCameraMaxX((TileMap::getColumns() - 1) * TileMap::tileSize - viewWidth);
  setCameraMaxY((TileMap::getRows() - 1) * TileMap::tileSize - viewHeight + bottomStrip);
  tab<State>().ground = TileMap::medianGroundY();
  const auto own = Char::ownChar();
  setCameraTargetX(own->getX() - viewHalfWidth);
  setCameraTargetY(own->getY() - viewTwoThirdsHeight);
  setCameraX(insideX(getCameraTargetX()));
  setCameraY(insideY(getCameraTargetY()));
  updateVisibleTiles();
}

void followCamera() {
  setCameraTargetX(insideX(Char::ownChar()->getX() - viewWidth / 2));
  if (isFar(getCameraX(), getCameraTargetX(), viewWidth) || isFar(getCameraY(), getCameraTargetY(), viewHeight)) {
    setCameraX(getCameraTargetX());
    setCameraY(insideY(getCameraTargetY()));
    setCameraYRemainder(0);
  }
  if (!shake()) ease();
  updateVisibleTiles();
}

int groundLine() {
  const int ground = tab<State>().ground;
  return ground - insideY(ground - viewTwoThirdsHeight);
}

void updateVisibleTiles() {
  const int columns = TileMap::getColumns(), rows = TileMap::getRows(), tile = TileMap::tileSize;
  if (columns <= 0 || rows <= 0) {
    setTileStartX(0), setTileStartY(0), setTileEndX(0), setTileEndY(0);
    return;
  }
  const int x = getCameraX(), y = getCameraY();
  setTileStartX(x / tile - 1);  // may be negative: the view can be larger than the map
  setTileEndX((x + viewWidth) / tile + 2);
  setTileStartY(y / tile - 1);
  setTileEndY(std::clamp((y + GameCanvas::height) / tile + 2, getTileStartY(), rows));
}
}  // namespace GameScr
