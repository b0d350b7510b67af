#include "port/sdl/canvas.h"

#include <algorithm>
#include <bit>
#include <functional>
#include <utility>

namespace {
constexpr std::uint64_t seed = 0x9E3779B97F4A7C15;
std::uint64_t mixed(std::uint64_t a, std::uint64_t b) {
  a = (a ^ b) * seed;
  return a ^ a >> 32;
}
std::uint64_t pair(int a, int b) { return std::uint64_t(std::uint32_t(a)) << 32 | std::uint32_t(b); }
std::uint64_t markOf(port::Rect r) { return mixed(mixed(seed, pair(r.x, r.y)), pair(r.w, r.h)); }
}  // namespace

bool Canvas::Step::hides(port::Rect part) const {
  const bool isOpaque = !font && (from.first ? from.isOpaque : color >> 24 == 0xFF);
  return isOpaque && raster::common(area, part) == part;
}

void Canvas::begin(port::Size size, raster::Target into) {
  if (size != size_ || into.first != into_.first || into.pitch != into_.pitch) forget();
  size_ = size;
  into_ = into;
  columns_ = (size.w + cellSize - 1) / cellSize;
  rows_ = (size.h + cellSize - 1) / cellSize;
  std::swap(steps_, before_);
  steps_.clear();
  texts_.clear();
  bands_.resize(std::size_t(rows_));
  for (auto& band : bands_) band.clear();
  wanted_.assign(std::size_t(columns_) * std::size_t(rows_), 0);
}

void Canvas::add(Step step, std::uint64_t mark) {
  const port::Rect a = step.area;
  if (a.w <= 0 || a.h <= 0) return;
  const auto number = std::uint32_t(steps_.size());
  const int right = (a.x + a.w - 1) / cellSize, bottom = (a.y + a.h - 1) / cellSize;
  for (int row = a.y / cellSize; row <= bottom; row++) {
    bands_[std::size_t(row)].push_back(number);
    for (int column = a.x / cellSize; column <= right; column++) {
      auto& cell = wanted_[std::size_t(row * columns_ + column)];
      cell = mixed(cell, mark);
    }
  }
  steps_.push_back(std::move(step));
}

void Canvas::fill(port::Rect area, raster::Pixel color) {
  add({.area = area, .from = {}, .owner = nullptr, .color = color}, mixed(markOf(area), color));
}

void Canvas::draw(port::Rect area, raster::Source from, std::shared_ptr<const void> owner) {
  const auto mark = mixed(mixed(markOf(area), std::uint64_t(from.first)), pair(int(from.right), int(from.down)));
  add({.area = area, .from = from, .owner = std::move(owner)}, mark);
}

void Canvas::text(port::Rect clip, const TextFont& font, std::string_view utf8, float x, float y, raster::Pixel color) {
  const port::Rect area = raster::common(font.area(utf8, x, y), clip);
  auto mark = mixed(mixed(markOf(area), std::uint64_t(&font)), pair(std::bit_cast<int>(x), std::bit_cast<int>(y)));
  mark = mixed(mixed(mark, color), std::hash<std::string_view>()(utf8));
  const auto at = std::uint32_t(texts_.size());
  texts_ += utf8;
  add({.area = area,
       .from = {},
       .owner = nullptr,
       .font = &font,
       .text = at,
       .length = std::uint32_t(utf8.size()),
       .x = x,
       .y = y,
       .color = color},
      mark);
}

void Canvas::run(const Step& step, port::Rect part) const {
  const port::Rect seen = raster::common(step.area, part);
  if (seen.w <= 0) return;
  if (step.font) {
    const auto utf8 = std::string_view(texts_).substr(step.text, step.length);
    return step.font->draw(into_, seen, utf8, step.x, step.y, step.color);
  }
  if (!step.from.first) return raster::fill(into_, seen, step.color);
  raster::Source from = step.from;
  from.first += (seen.x - step.area.x) * from.right + (seen.y - step.area.y) * from.down;
  raster::draw(into_, seen, from);
}

// Nothing is drawn that something opaque covers afterwards.
void Canvas::draw(int row, port::Rect part) const {
  const auto& band = bands_[std::size_t(row)];
  auto first = band.size();
  while (first > 0 && !steps_[band[--first]].hides(part)) {
  }
  for (; first < band.size(); first++) run(steps_[band[first]], part);
}

const std::vector<port::Rect>& Canvas::finish() {
  changed_.clear();
  const bool isNew = shown_.size() != wanted_.size();
  for (int row = 0; row < rows_; row++) {
    const auto isChanged = [&](int column) {
      const auto cell = std::size_t(row * columns_ + column);
      return isNew || wanted_[cell] != shown_[cell];
    };
    for (int column = 0; column < columns_; column++) {
      const int first = column;
      while (column < columns_ && isChanged(column)) column++;
      if (column == first) continue;
      const port::Rect cells{first * cellSize, row * cellSize, (column - first) * cellSize, cellSize};
      const port::Rect part = raster::common(cells, {0, 0, size_.w, size_.h});
      draw(row, part);
      changed_.push_back(part);
    }
  }
  shown_ = wanted_;
  return changed_;
}
