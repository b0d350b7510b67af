/*
 * Scrolls a background by moving the camera of GameScr. choose() only stores the type in TileMap,
 * and load() has to follow before it shows.
 */
#include "login/login_background.h"

#include "map/canvas_background.h"
#include "panel/GameScr.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/camera.h"

namespace {
constexpr int startX = 100;
}

void login_background::load() {
  GameScr::loadCamera();
  GameScr::setCameraX(startX);
  GameCanvas::loadBackground(GameCanvas::getBgType() == 2 ? 0 : TileMap::getBgId());
}

// The remainder is 0 to 8. 5 and 6 become 4, so 4 comes up for three of the nine values.
void login_background::choose() {
  const int type = int(mSystem::currentTimeMillis() % 9);
  TileMap::setBgId(type == 5 || type == 6 ? 4 : type);
}

// At a width of 320, x runs from 100 to 1060; the next step, 1061, jumps back to 100.
void login_background::drift() {
  const int x = GameScr::getCameraX() + 1;
  GameScr::setCameraX(x > 3 * GameCanvas::width + startX ? startX : x);
}

// The second reset keeps changes to translation and clip from reaching what is painted next.
void login_background::paint(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  g.setColor(0);
  g.fillRect(0, 0, GameCanvas::width, GameCanvas::height);
  GameCanvas::paintBackground(g);
  GameCanvas::resetTranslateClip(g);
}
