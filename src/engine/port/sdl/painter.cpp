/*
 * Turns the drawing calls for one frame into operations on a Canvas and hands out the finished
 * pixels. begin() chooses the memory and the sizes, start() clears the frame to black, and the
 * later calls clip their areas and pass them to the canvas, until finish() collects what has
 * changed. If the drawing size differs from the finished size, drawing goes to a separate buffer,
 * and finish() scales just the changed areas into the finished frame. Pictures are stored with
 * premultiplied alpha and keep a few scaled parts for the next frames.
 */
#include "port/sdl/painter.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>

namespace {
using port::Rect;
using port::Size;
using raster::common;
using raster::Pixel;

constexpr int longestSide = 8192;  // pixels; larger scaled pictures aren't drawn

bool isEmpty(Rect r) { return r.w <= 0 || r.h <= 0; }

// Rounds each edge to whole pixels, so that adjacent rectangles leave no gap.
Rect rounded(const port::RectF& r) {
  // Adding 0.5 and rounding down also works below zero: -1.7 becomes -1.2, int() gives -1, and as
  // -1.2 is less than that, 1 is subtracted, which gives -2. The clamp keeps the conversion to int
  // in range.
  const auto edge = [](float v) {
    v = std::clamp(v, -1e6f, 1e6f) + 0.5f;
    return int(v) - (v < float(int(v)));  // replaces floor(), which is slow on older processors
  };
  const int left = edge(r.x), top = edge(r.y);
  return {left, top, edge(r.x + r.w) - left, edge(r.y + r.h) - top};
}

struct Picture : port::Texture, std::enable_shared_from_this<Picture> {
  Size size() const override { return size_; }
  port::Bitmap pixels() const override {
    port::Bitmap result{size_, {}};
    for (auto p : pixels_) result.px.push_back(raster::plain(p));
    return result;
  }

  // A scaled part of the picture. Cached, because the next frame usually draws it again.
  struct Part {
    Rect part;
    Size wanted;
    std::shared_ptr<std::vector<Pixel>> pixels;
  };
  // The reference points into parts_, so it holds only until the next call, which may erase or
  // move the entries. The entry made first is dropped first, even if it was used a moment ago.
  const std::shared_ptr<std::vector<Pixel>>& resized(Rect part, Size wanted) const {
    for (auto& p : parts_)
      if (p.part == part && p.wanted == wanted) return p.pixels;
    constexpr std::size_t cachedParts = 8;
    if (parts_.size() == cachedParts) parts_.erase(parts_.begin());
    // Leave pixels outside of the picture transparent.
    std::vector<Pixel> cut(std::size_t(part.w) * part.h);
    auto made = std::make_shared<std::vector<Pixel>>(std::size_t(wanted.w) * wanted.h);
    const Rect inside = common(part, {0, 0, size_.w, size_.h});
    for (int y = inside.y; y < inside.y + inside.h && inside.w > 0; y++)
      std::copy_n(pixels_.data() + std::ptrdiff_t(y) * size_.w + inside.x, inside.w,
                  cut.data() + std::ptrdiff_t(y - part.y) * part.w + inside.x - part.x);
    raster::Resizer({part.w, part.h}, wanted).run({cut.data(), part.w}, {made->data(), wanted.w});
    parts_.push_back({part, wanted, std::move(made)});
    return parts_.back().pixels;
  }

  Size size_;
  std::vector<Pixel> pixels_;
  bool isOpaque_ = true;
  mutable std::vector<Part> parts_;
};

// Returns how to read a picture of this size so that it comes out flipped and rotated.
raster::Source turned(const Pixel* first, std::ptrdiff_t pitch, Size size, port::Turn turn) {
  // Flips are applied first, in the picture's own directions, and then the clockwise rotation.
  // With the rows 0 1, 2 3 and 4 5 and a turn of 90 degrees, reading starts at 4 and goes up one
  // row for each column, so that the new rows are 4 2 0 and 5 3 1.
  std::ptrdiff_t right = 1, down = pitch;
  if (turn.flipX) first += size.w - 1, right = -right;
  if (turn.flipY) first += (size.h - 1) * pitch, down = -down;
  const auto lastColumn = (size.w - 1) * right, lastRow = (size.h - 1) * down;
  // Brings negative angles into the range 0 to 3 too: -90 gives -1 and then 3, the same as 270.
  switch ((turn.degrees / 90 % 4 + 4) % 4) {
    case 1: return {first + lastRow, -down, right};
    case 2: return {first + lastRow + lastColumn, -right, -down};
    case 3: return {first + lastColumn, down, -right};
    default: return {first, right, down};
  }
}
}  // namespace

void MemoryPainter::begin(Size screen, raster::Target into, Size wanted) {
  if (wanted == Size()) wanted = screen;
  if (!into.first) {
    ownScreen_.resize(std::size_t(wanted.w) * wanted.h);
    into = {ownScreen_.data(), wanted.w};
  }
  // Another size or other memory doesn't hold the previous frame, so everything must be drawn.
  // This has to be compared before the fields below are overwritten. It also covers ownScreen_
  // moving when it grows.
  if (wanted != finishedSize_ || into.first != finishedFrame_.first || into.pitch != finishedFrame_.pitch) redrawAll();
  screen_ = screen;
  finishedSize_ = wanted;
  finishedFrame_ = into;
  start();
}

// A new scale starts the frame again, which fills it with black, so set it before drawing. Zero
// and negative values are ignored.
void MemoryPainter::scale(float scale) {
  if (scale == scale_ || scale <= 0) return;
  scale_ = scale;
  start();
}

void MemoryPainter::start() {
  size_ = {int(float(screen_.w) / scale_), int(float(screen_.h) / scale_)};
  frame_ = finishedFrame_;
  if (size_ != finishedSize_) {
    scaled_.resize(std::size_t(size_.w) * size_.h);
    frame_ = {scaled_.data(), size_.w};
  }
  clip(nullptr);
  canvas_.begin(size_, frame_);
  canvas_.fill(clip_, 0xFF000000);
}

raster::Target MemoryPainter::finish() {
  changed_ = canvas_.finish();
  if (size_ == finishedSize_ || changed_.empty()) return finishedFrame_;
  if (!resizer_ || resizer_->from() != size_ || resizer_->to() != finishedSize_) resizer_.emplace(size_, finishedSize_);
  // Each changed area is replaced by the area that it affects after scaling, so that changed() is
  // in pixels of the finished frame.
  for (auto& part : changed_) resizer_->run(frame_, finishedFrame_, part = resizer_->affectedArea(part));
  return finishedFrame_;
}

bool MemoryPainter::save(const std::string& file) {
  const raster::Target frame = finish();
  SDL_Surface* s = SDL_CreateRGBSurfaceWithFormatFrom(frame.first, finishedSize_.w, finishedSize_.h, 32,
                                                      frame.pitch * 4, SDL_PIXELFORMAT_RGB888);
  const bool isSaved = s && IMG_SavePNG(s, file.c_str()) == 0;
  SDL_FreeSurface(s);
  return isSaved;
}

port::TexturePtr MemoryPainter::upload(const port::Bitmap& bitmap) {
  auto picture = std::make_shared<Picture>();
  picture->size_ = bitmap.size;
  picture->pixels_.reserve(bitmap.px.size());
  for (auto c : bitmap.px) {
    picture->pixels_.push_back(raster::premultiplied(c));
    if (c.a != 255) picture->isOpaque_ = false;
  }
  return picture;
}

port::FontPtr MemoryPainter::openFont(std::string_view resource, int pixels) {
  return fonts_.open(store_, resource, pixels);
}

void MemoryPainter::clip(const Rect* r) {
  clip_ = {0, 0, size_.w, size_.h};
  if (r) clip_ = common(clip_, *r);
}

void MemoryPainter::fill(const port::RectF& r, port::Color color) {
  const Rect area = common(rounded(r), clip_);
  if (!isEmpty(area) && color.a) canvas_.fill(area, raster::premultiplied(color));
}

void MemoryPainter::line(float x1, float y1, float x2, float y2, port::Color color) {
  // One step for each pixel along the longer axis. From (0, 0) to (4, 2) there are 4 steps, whose
  // middles give the pixels (0, 0), (1, 0), (2, 1) and (3, 1). If both ends are the same, nothing
  // is drawn.
  const int steps = int(std::ceil(std::min(std::max(std::fabs(x2 - x1), std::fabs(y2 - y1)), 1e5f)));
  for (int i = 0; i < steps; i++) {
    const float at = (float(i) + 0.5f) / float(steps);
    fill({std::floor(x1 + (x2 - x1) * at), std::floor(y1 + (y2 - y1) * at), 1, 1}, color);
  }
}

void MemoryPainter::draw(const port::Texture& texture, const Rect& src, const port::RectF& dst, port::Turn turn) {
  const auto& picture = static_cast<const Picture&>(texture);
  const Rect to = rounded(dst);
  Rect area = to;
  // A quarter turn swaps the sides around the same centre: 100 x 40 at (0, 0) becomes 40 x 100 at
  // (30, -30).
  if (turn.degrees % 180) area = {to.x + (to.w - to.h) / 2, to.y + (to.h - to.w) / 2, to.h, to.w};
  const Rect seen = common(area, clip_);
  if (isEmpty(seen) || isEmpty(src) || picture.pixels_.empty()) return;

  const bool isPlain = src.w == to.w && src.h == to.h && src.x >= 0 && src.y >= 0 && src.x + src.w <= picture.size_.w &&
                       src.y + src.h <= picture.size_.h;
  const Pixel* first;
  std::shared_ptr<const void> owner;
  std::ptrdiff_t pitch;
  if (isPlain) {
    pitch = picture.size_.w;
    first = picture.pixels_.data() + src.y * pitch + src.x;
    owner = picture.shared_from_this();
  } else {
    if (std::max({to.w, to.h, src.w, src.h}) > longestSide) return;
    pitch = to.w;
    const auto& pixels = picture.resized(src, {to.w, to.h});
    first = pixels->data();
    owner = pixels;
  }
  raster::Source source = turned(first, pitch, {to.w, to.h}, turn);
  // Skips the columns and rows that are clipped away. This must follow turned(), as the steps
  // depend on the turn.
  source.first += (seen.x - area.x) * source.right + (seen.y - area.y) * source.down;
  source.isOpaque = isPlain && picture.isOpaque_;
  // source only points to the pixels, so a share in their ownership goes along: a later draw may
  // drop a scaled part from the cache.
  canvas_.draw(seen, source, std::move(owner));
}

void MemoryPainter::text(const port::Font& font, std::string_view utf8, float x, float y, port::Color color,
                         float scale, float rim) {
  if (isEmpty(clip_)) return;
  const auto& sized = static_cast<const TextFont&>(font).variant(scale, rim);
  canvas_.text(clip_, sized, utf8, x, y, raster::premultiplied(color));
}

port::Bitmap MemoryPainter::screenshot() {
  port::Bitmap result{finishedSize_, {}};
  const raster::Target frame = finish();
  for (int y = 0; y < finishedSize_.h; y++)
    for (int x = 0; x < finishedSize_.w; x++) result.px.push_back(raster::plain(*frame.at(x, y)));
  return result;
}
