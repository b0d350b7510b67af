/*
 * Moves the current account's camera and works out which tiles it sees. loadCamera() must come
 * first for each map, because it sets the limits and puts the camera at the character at once.
 * After that, followCamera() jumps, shakes or eases towards the target each tick and then derives
 * the visible tiles from the new position.
 */
#include "game/screen/camera.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "base/random.h"
#include "game/fight/hit_effects.h"
#include "game/hud/hud_layout.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "map/TileMap.h"
#include "map/minimap.h"
#include "platform/mGraphics.h"
#include "port/port.h"
#include "tabs/moments.h"
#include "ui/Scroll.h"
#include "ui/mScreen.h"
#include "world/Char.h"

namespace {
constexpr int left = 24;         // the outermost column is never seen
constexpr int bottomStrip = 60;  // the ground goes on below the last row
constexpr int shakeTicks = 21, shiftedMap = 6, mapShift = 40;
using namespace GameScr;

// The right limit wins in a map that is narrower than the view.
int insideX(int x) { return std::min(std::max(x, left), getCameraMaxX()); }
int insideY(int y) { return std::min(std::max(y, 0), getCameraMaxY()); }

void setSizes() {
  viewWidth = GameCanvas::width;
  viewHeight = GameCanvas::height;
  viewHalfWidth = viewWidth / 2;
  viewHalfHeight = viewHeight / 2;
  viewTwoThirdsHeight = 2 * viewHeight / 3;
}

// Moves the camera up to 7 pixels sideways and returns true, so that followCamera() doesn't ease
// in the same tick. After 21 ticks the state is reset and easing brings the camera back.
bool shake() {
  auto& shake = getCameraShake();
  if (!shake.isOn || GameCanvas::isReduced()) return false;
  setCameraX(getCameraX() + randomInt(-7, 7));
  if (++shake.ticks >= shakeTicks) shake = {};
  return true;
}

bool isFar(int from, int to, int view) { return std::abs(to - from) > std::max(left, view / 2); }

// A quarter of the way each tick: in whole pixels sideways, in sixteenths up and down.
void ease() {
  const int dx = getCameraTargetX() - getCameraX();
  // A quarter of 3 pixels or fewer rounds to 0, so the last ones go singly: a distance of 10
  // shrinks to 8, 6, 5, 4, 3, 2, 1 and 0.
  const int step = std::abs(dx) <= 3 ? (dx > 0) - (dx < 0) : dx / 4;
  if (step != 0) setCameraX(insideX(getCameraX() + step));
  if (getCameraTargetY() == getCameraY()) return;
  setCameraYSpeed((getCameraTargetY() - getCameraY()) * 4);
  // Four sixteenths of the distance is a quarter. For 5 pixels the speed is 20: one pixel, and 4
  // sixteenths are kept for the next tick. Upwards, -4 gives -1 pixel and a remainder of 12, which
  // again add up to -4.
  const int moved = getCameraYRemainder() + getCameraYSpeed();
  setCameraY(insideY(getCameraY() + (moved >> 4)));
  setCameraYRemainder(moved & 15);
}
}  // namespace

namespace GameScr {
void loadCamera() {
  // The view sizes are shared by all tabs, so only the one on the screen sets them.
  if (ClientManager::isOnScreen()) setSizes();
  setCameraMaxX((TileMap::getColumns() - 1) * TileMap::tileSize - viewWidth);
  setCameraMaxY((TileMap::getRows() - 1) * TileMap::tileSize - viewHeight + bottomStrip);
  const auto own = Char::ownChar();
  setCameraTargetX(own->getX() - viewHalfWidth);
  setCameraTargetY(own->getY() - viewTwoThirdsHeight);
  setCameraX(insideX(getCameraTargetX()));
  setCameraY(insideY(getCameraTargetY()));
  updateVisibleTiles();
  TileMap::setViewport(GameCanvas::width - 64, 0, 60, 42);
  layoutButtons();
}

void followCamera() {
  // Only the sideways target is worked out here; the other keeps the value it was given elsewhere.
  setCameraTargetX(insideX(Char::ownChar()->getX() - viewWidth / 2));
  if (isFar(getCameraX(), getCameraTargetX(), viewWidth) || isFar(getCameraY(), getCameraTargetY(), viewHeight)) {
    setCameraX(getCameraTargetX());
    setCameraY(insideY(getCameraTargetY()));
    // A fraction left from easing doesn't belong to the new position.
    setCameraYRemainder(0);
  }
  if (!shake()) ease();
  updateVisibleTiles();
  getPanelScroll().updatePos();
  getDetailScroll().updatePos();
}

int getMapShift() {
  const bool isNarrow = port::get().host.screen().w > TileMap::getPixelWidth();
  return isNarrow && mGraphics::zoomLevel != 3 && TileMap::getMapId() == shiftedMap ? mapShift : 0;
}

void updateVisibleTiles() {
  const int columns = TileMap::getColumns(), rows = TileMap::getRows(), tile = TileMap::tileSize;
  // An empty range, so that no tile of a map without a size is looked up.
  if (columns <= 0 || rows <= 0) {
    setTileStartX(0), setTileStartY(0), setTileEndX(0), setTileEndY(0);
    return;
  }
  const int x = getCameraX() + getMapShift(), y = getCameraY();
  setTileStartX(std::clamp(x / tile - 1, 0, columns));
  setTileStartY(std::clamp(y / tile - 1, 0, rows));
  // The end is clamped from the start upwards, so the range can't be negative. With tiles of 24
  // pixels, x = 100 and a view of 320, it goes from 3 to 19.
  setTileEndX(std::clamp((x + viewWidth) / tile + 2, getTileStartX(), columns));
  setTileEndY(std::clamp((y + GameCanvas::height) / tile + 2, getTileStartY(), rows));
}
}  // namespace GameScr
