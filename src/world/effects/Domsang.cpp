/*
 * Plays a strip of frames once at the object's position, with one strip per kind. update()
 * advances the frame and paint() cuts it out of the image. Neither of them wraps the frame or
 * removes the object, so its holder has to drop it when the strip is over.
 */
#include "world/effects/Domsang.h"

#include <array>

#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"

namespace {
// A vertical strip of frames, and where it is drawn.
struct Look {
  const char* image;
  int frames;
  int dx, dy;
  int anchor;
};
constexpr int trailAnchor = mGraphics::LEFT | mGraphics::TOP;
constexpr std::array looks{Look{"/hd/mat", 6, 0, 0, 0},
                           Look{"/hd/lua", 6, 0, 0, mGraphics::BOTTOM_CENTER},
                           Look{"/eff/g9", 4, 20, 4, trailAnchor},
                           Look{"/eff/g10", 4, 20, 4, trailAnchor},
                           Look{"/eff/g6", 4, 20, 4, trailAnchor},
                           Look{"/eff/g99", 4, 20, 4, trailAnchor}};

// The images are loaded again only when the zoom level changes.
Ref<Image> imageOf(int kind) {
  // Shared by all objects, so a new spot of light costs no loading.
  static std::array<Ref<Image>, looks.size()> images;
  static int zoom = 0;
  if (zoom != mGraphics::zoomLevel) {
    zoom = mGraphics::zoomLevel;
    for (std::size_t i = 0; i < looks.size(); i++) images[i] = GameCanvas::loadImage(looks[i].image);
  }
  return images[std::size_t(kind)];
}
}  // namespace

void Domsang::update() {
  if (kind == 0) frame++;
  // The counter is even on the first tick, so the frame changes on every second one: 4 frames last
  // 8 ticks.
  if (kind >= 1 && kind <= 5 && counter++ % 2 == 1) frame++;
}

void Domsang::paint(mGraphics& g) {
  if (kind < 0 || kind >= int(looks.size())) return;
  const auto image = imageOf(kind);
  if (!image) return;
  const auto& look = looks[std::size_t(kind)];
  // A strip 60 pixels high with 6 frames has 10 pixels per frame, and frame 2 starts at 20.
  const int frameHeight = image->getHeight() / look.frames;
  auto scope = ClientRender::Scope(this);
  g.drawRegion(image, 0, frame * frameHeight, image->getWidth(), frameHeight, 0, paintedX() + look.dx,
               paintedY() + look.dy, look.anchor);
}
