/*
 * Animates an egg that drops from the air, opens on the ground and then sets its monster moving.
 * update() goes from FALLING to LANDED, plays the remaining frames and finally changes the status
 * of the monster that getEggMob() finds by template. Both update() and paint() depend on
 * isVisible(), so an egg out of view, or one whose monster is hidden, stands still.
 */
#include "world/monsters/EggMonters.h"

#include "platform/mGraphics.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/monsters/Mob.h"
#include "world/surroundings.h"
#include "world/view.h"

namespace {
constexpr int mobTemplate = 202;
constexpr int frameSize = 32, lastFrame = 6;
enum State { FALLING, LANDED };

Ref<Image> sheet() {
  static Ref<Image> image;
  static int zoom = 0;
  // The picture is loaded again only when the zoom level has changed.
  if (zoom != mGraphics::zoomLevel) image = GameCanvas::loadImage("/trung1");
  zoom = mGraphics::zoomLevel;
  return image;
}
}  // namespace

EggMonters::EggMonters(int x, int y) : Moving(x, y) {}

Ref<Mob> EggMonters::getEggMob() {
  auto& mobs = GameScr::getMobs();
  for (int i = mobs.size() - 1; i >= 0; i--)
    if (auto m = mobs.elementAt(i); m && m->templateId == mobTemplate) return m;
  return nullptr;
}

bool EggMonters::isVisible() const {
  auto m = getEggMob();
  return isInWorldView(paintedX(), paintedY()) && (!m || m->status != Mob::HIDDEN);
}

void EggMonters::update() {
  if (!isVisible()) return;
  if (state == FALLING) {
    // The speed grows by 1 each tick, so the egg has fallen 1, 3 and 6 pixels after three ticks.
    y += ++fallSpeed;
    frame = (frame + 1) % 4;
    if (!TileMap::hasTileBits(x, y, TileMap::TILE_GROUND)) return;
    state = LANDED;
    fallSpeed = 0;
  } else if (frame < lastFrame) {
    frame++;
  } else if (auto m = getEggMob()) {
    m->status = Mob::MOVING;
  }
}

void EggMonters::paint(mGraphics& g) {
  if (!isVisible()) return;
  auto scope = ClientRender::Scope(this);
  g.drawRegion(sheet(), 0, frame * frameSize, frameSize, frameSize, 0, paintedX(), paintedY(),
               mGraphics::BOTTOM_CENTER);
}
