/*
 * Moves a fixed number of particles over the visible part of the map and reuses those that leave
 * it. The constructor scatters them with place(), update() moves them and calls place() again for
 * those that are too low, and paint() draws them between their last two positions. Particle
 * positions are in tenths of a pixel, but the camera and the screen size are in whole pixels.
 */
#include "world/effects/AnimateEffect.h"

#include "base/random.h"
#include "platform/Image.h"
#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/FrameImage.h"
#include "world/camera.h"

namespace {
constexpr int leafCount = 10;
constexpr int tenths = 10;

// The frames for the current zoom level, shared by the weather of all accounts.
FrameImage& picture(int kind) {
  static Ref<FrameImage> leaves, snow;
  static int zoom = 0;
  if (zoom != mGraphics::zoomLevel) {
    zoom = mGraphics::zoomLevel;
    snow = make<FrameImage>(GameCanvas::loadImage("/u/tuyet"), 5, 5);
    leaves = make<FrameImage>(GameCanvas::loadImage("/u/cobay"), 16, 10);
  }
  return kind == AnimateEffect::KIND_SNOW ? *snow : *leaves;
}

// The distance that a snowflake moves along with the camera, so that it looks farther away.
int parallax(int cameraX, int depth) { return cameraX * (2 - depth) * 20 / 120; }
}  // namespace

AnimateEffect::AnimateEffect(int kind, int count) : kind(kind) {
  // Leaves ignore the requested count; for snow a negative one becomes 0.
  const int wanted = kind == KIND_LEAVES ? leafCount : std::max(0, count);
  for (int i = 0; i < wanted; i++) place(particles.emplace_back(), true);
}

void AnimateEffect::place(Particle& p, bool isNew) {
  const int rows = std::max(1, GameCanvas::height / 5);
  const int row = randomInt(0, rows);
  p.x = randomInt(0, std::max(1, (GameCanvas::width + 40) / 5)) * 50 + GameScr::getCameraX() * tenths - 200;
  // New particles start from 20 pixels above the screen downwards, reused ones from half a screen
  // above it.
  p.y = isNew ? row * 50 + GameScr::getCameraY() * tenths - 200
              : (GameScr::getCameraY() + row * 5 - GameCanvas::halfHeight) * tenths;
  // Otherwise paint() would draw a reused particle on its way across the screen from its old
  // place.
  p.lastX = p.x;
  p.lastY = p.y;
  p.depth = randomInt(0, kind == KIND_SNOW ? 3 : 4);
  if (!isNew) return;
  // A multiple of 4, so that paint() can split it into four equal phases: with 20, counter 12
  // shows frame 12 / 5 = 2.
  p.period = randomInt(0, 3) * 4 + 16;
  p.drift = -randomInt(0, 2);
  p.counter = randomInt(0, p.period);
}

void AnimateEffect::update() {
  const int left = GameScr::getCameraX(), top = GameScr::getCameraY();
  const int width = GameCanvas::width, height = GameCanvas::height;
  for (auto& p : particles) {
    p.lastX = p.x;
    p.lastY = p.y;
    if (kind == KIND_SNOW) {
      p.x += 2 * (p.depth + 1);
      p.y += 5 * (p.depth + 1);
      if (p.depth * 30 + top + height - 90 < p.y / tenths) place(p, false);
      // With the camera at 600, the shift is 200 for depth 0, 100 for depth 1 and 0 for depth 2.
      const int shift = parallax(left, p.depth);
      const int around = width * tenths + 200;
      // Both positions move by a screen width plus 20 pixels, so that the flake changes sides
      // without a streak between them.
      if (shift + p.x / tenths < left - 10) p.x += around, p.lastX += around;
      if (left + width + 10 < shift + p.x / tenths) p.x -= around, p.lastX -= around;
    } else if (kind == KIND_LEAVES) {
      p.x += p.drift * tenths;
      p.y += tenths;
      p.counter = (p.counter + 1) % p.period;
      const bool isBelow = p.depth * 40 + top + height - 120 < p.y / tenths;
      const bool isBeside = p.x / tenths < left - width / 2 || p.x / tenths > left + width + width / 2;
      if (isBelow || isBeside) place(p, false);
    }
  }
}

void AnimateEffect::paint(mGraphics& g) {
  const int dx = g.getTranslateX(), dy = g.getTranslateY();
  const int left = GameScr::getCameraX(), top = GameScr::getCameraY();
  auto& image = picture(kind);
  // The positions below are relative to the camera already, so the current translation is undone
  // here and restored at the end.
  g.translate(-dx, -dy);
  for (auto& p : particles) {
    using namespace ClientRender;
    const auto at = Scope(Between(p.lastX, p.x) / tenths, Between(p.lastY, p.y) / tenths);
    const int x = at.x - left, y = at.y - top;
    if (kind == KIND_LEAVES) image.paintFrame(p.counter / (p.period / 4), x, y, 0, mGraphics::CENTER, g);
    else if (p.depth > 0) image.paintFrame(p.depth, x + parallax(left, p.depth), y, Sprite::TRANS_MIRROR, 0, g);
  }
  g.translate(dx, dy);
}
