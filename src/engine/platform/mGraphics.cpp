/*
 * Converts logical coordinates to screen pixels and passes the result to the port's painter.
 * Positions of fills, lines, images and texts go through screenX() and screenY(), which add the
 * motion offset, multiply by the zoom level and then add the translation. Clips use only zoom and
 * translation. The colour set last applies to fills and lines, while texts bring their own and
 * images use none.
 */
#include "platform/mGraphics.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/Image.h"
#include "port/port.h"

namespace {
// Indexed by the constants of Sprite.
constexpr std::array<port::Turn, 8> turns = {{
    {},
    {.flipY = true},
    {.flipX = true},
    {.flipX = true, .flipY = true},
    {.flipX = true, .degrees = 270},
    {.degrees = 90},
    {.degrees = 270},
    {.flipY = true, .degrees = 270},
}};

// The part of a texture to draw, along one axis: where it begins and how many pixels of the texture it has.
struct Side {
  int from, length;
};
// Finds the part in texture pixels. Example at zoom 2 with a texture of 41 pixels for 21 logical
// ones: from 10 and length 11 scale to 20 and 21. The place on the screen has 22 pixels, so the
// length becomes 22. That ends one pixel behind the texture, so the part begins at 19 instead.
Side sideOf(int texture, int logical, int from, int length, int drawn) {
  const int zoom = mGraphics::zoomLevel;
  if (texture == logical * zoom) return {from * zoom, length * zoom};
  const double scale = logical > 0 ? double(texture) / logical : 1;
  Side side{int(std::lround(from * scale)), std::max(1, int(std::lround(length * scale)))};
  // If the size of the texture isn't a multiple of the zoom level, the part can be a few pixels larger or smaller than
  // its place on the screen. Draw it unscaled then, because scaling would blur it.
  if (std::abs(side.length - drawn) < mGraphics::zoomLevel) side.length = drawn;
  // Moves a part that ends slightly behind the texture back inside, keeping its length, so that it
  // still matches the screen pixel for pixel.
  const int over = side.from + side.length - texture;
  if (over > 0 && over < mGraphics::zoomLevel && side.from >= over) side.from -= over;
  return side;
}
}  // namespace

mGraphics::mGraphics() : painter_(port::get().painter) {}

void mGraphics::setColor(int rgb) { setColorAlpha(rgb, 1); }

void mGraphics::setColorAlpha(int rgb, float alpha) {
  red_ = std::uint8_t(rgb >> 16);
  green_ = std::uint8_t(rgb >> 8);
  blue_ = std::uint8_t(rgb);
  // Clamped first, because a value outside 0 to 255 wouldn't fit into the byte. An alpha of 0.5
  // becomes 127.
  alpha_ = std::uint8_t(std::clamp(alpha, 0.0f, 1.0f) * 255);
}

void mGraphics::translate(int dx, int dy) {
  translateX_ += dx * zoomLevel;
  translateY_ += dy * zoomLevel;
}

// The offset is added before the zoom, so half a logical pixel still moves things by two screen
// pixels at zoom 4.
float mGraphics::screenX(float x) const {
  const float shift = motion ? motion(getTranslateX(), getTranslateY()).x : 0;
  return (x + shift) * float(zoomLevel) + float(translateX_);
}
float mGraphics::screenY(float y) const {
  const float shift = motion ? motion(getTranslateX(), getTranslateY()).y : 0;
  return (y + shift) * float(zoomLevel) + float(translateY_);
}

// Replaces the current clip, even with a larger one; clipRect() can only make it smaller.
void mGraphics::setClip(int x, int y, int w, int h) {
  setClipState({x * zoomLevel, y * zoomLevel, w * zoomLevel, h * zoomLevel, translateX_, translateY_, true});
}

// Compares both rectangles in absolute screen pixels, because the old clip may belong to another
// translation. Example at zoom 2 and translation 10: x 5 and w 20 cover 20 to 60. An old clip from
// 0 to 50 leaves 20 to 50, stored as X 10, W 30, TX 10.
void mGraphics::clipRect(int x, int y, int w, int h) {
  int left = translateX_ + x * zoomLevel, top = translateY_ + y * zoomLevel;
  int right = left + std::max(0, w) * zoomLevel, bottom = top + std::max(0, h) * zoomLevel;
  if (clip_.Enabled) {
    left = std::max(left, clip_.X + clip_.TX);
    top = std::max(top, clip_.Y + clip_.TY);
    right = std::min(right, clip_.X + clip_.TX + clip_.W);
    bottom = std::min(bottom, clip_.Y + clip_.TY + clip_.H);
  }
  // The translation is taken off because setClipState() adds it again. Rectangles that don't
  // overlap give a clip of size 0, not a negative one.
  setClipState({left - translateX_, top - translateY_, std::max(0, right - left), std::max(0, bottom - top),
                translateX_, translateY_, true});
}

// The state carries its own translation, so a saved clip returns to the same place on the screen
// whatever the translation is now. ClipScope depends on this.
void mGraphics::setClipState(const ClipState& state) {
  clip_ = state;
  const port::Rect r{clip_.X + clip_.TX, clip_.Y + clip_.TY, clip_.W, clip_.H};
  painter_.clip(clip_.Enabled ? &r : nullptr);
}

void mGraphics::fillRect(int x, int y, int w, int h) { fillRectExact(float(x), float(y), float(w), float(h)); }

void mGraphics::fillRectExact(float x, float y, float w, float h) {
  if (w <= 0 || h <= 0) return;
  const auto zoom = float(zoomLevel);
  painter_.fill({screenX(x), screenY(y), w * zoom, h * zoom}, {red_, green_, blue_, alpha_});
}

void mGraphics::fillRectRawWidth(int x, int y, int widthPx, int h, int shiftPx) {
  // Divides by the zoom level because fillRectExact() multiplies by it again: 3 screen pixels at
  // zoom 2 pass through as 1.5.
  const auto zoom = float(zoomLevel);
  fillRectExact(float(x) + float(shiftPx) / zoom, float(y), float(widthPx) / zoom, float(h));
}

void mGraphics::drawRect(int x, int y, int w, int h) {
  fillRect(x, y, w, 1);
  fillRect(x, y, 1, h);
  fillRect(x + w, y, 1, h + 1);
  fillRect(x, y + h, w + 1, 1);
}

// Horizontal and vertical lines become rectangles without the pixel at the larger end: from x 2 to
// 5, they cover 2, 3 and 4. A line between two equal points draws nothing.
void mGraphics::drawLine(int x1, int y1, int x2, int y2) {
  if (y1 == y2) return fillRect(std::min(x1, x2), y1, std::abs(x2 - x1), 1);
  if (x1 == x2) return fillRect(x1, std::min(y1, y2), 1, std::abs(y2 - y1));
  painter_.line(screenX(float(x1)), screenY(float(y1)), screenX(float(x2)), screenY(float(y2)),
                {red_, green_, blue_, alpha_});
}

int mGraphics::getImageWidth(const Ref<Image>& image) { return image ? image->getWidth() : 0; }
int mGraphics::getImageHeight(const Ref<Image>& image) { return Image::heightOf(image); }

void mGraphics::drawImage(const Ref<Image>& image, int x, int y, int anchor) {
  if (image) drawRegion(image, 0, 0, image->getWidth(), image->getHeight(), 0, x, y, anchor);
}

void mGraphics::drawRegion(const Ref<Image>& image, int sx, int sy, int sw, int sh, int transform, int x, int y,
                           int anchor) {
  drawRegionScaled(image, sx, sy, sw, sh, transform, x, y, anchor, sw, sh);
}

void mGraphics::drawRegionScaled(const Ref<Image>& image, int sx, int sy, int sw, int sh, int transform, int x, int y,
                                 int anchor, int dw, int dh) {
  if (!image || !image->texture || sw <= 0 || sh <= 0 || dw <= 0 || dh <= 0) return;
  dw *= zoomLevel;
  dh *= zoomLevel;
  const Side across = sideOf(image->widthPx, image->getWidth(), sx, sw, dw);
  const Side down = sideOf(image->heightPx, image->getHeight(), sy, sh, dh);
  // These offsets are already screen pixels, so they are added after screenX() and screenY(). A
  // width of 20 moves the image left by 10 for HCENTER and by 20 for RIGHT. LEFT and TOP change
  // nothing.
  const int left = (anchor & HCENTER ? -dw / 2 : 0) - (anchor & RIGHT ? dw : 0);
  const int top = (anchor & VCENTER ? -dh / 2 : 0) - (anchor & BOTTOM ? dh : 0);
  // An unknown transform draws the image unturned instead of reading outside the table.
  painter_.draw(*image->texture, {across.from, down.from, across.length, down.length},
                {screenX(float(x)) + float(left), screenY(float(y)) + float(top), float(dw), float(dh)},
                turns[transform >= 0 && transform < 8 ? std::size_t(transform) : 0]);
}

void mGraphics::drawImageStretched(const Ref<Image>& image, int x, int y, int w, int h) {
  if (!image || !image->texture || w <= 0 || h <= 0) return;
  const auto zoom = float(zoomLevel);
  painter_.draw(*image->texture, {0, 0, image->widthPx, image->heightPx},
                {screenX(float(x)), screenY(float(y)), float(w) * zoom, float(h) * zoom});
}

void mGraphics::drawString(std::string_view text, float x, float y, const port::Font& font, port::Color color,
                           float scale, float rim) {
  if (!text.empty()) painter_.text(font, text, screenX(x), screenY(y), color, scale, rim * float(zoomLevel));
}
