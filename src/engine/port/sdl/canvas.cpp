/*
 * Records the drawing steps of a frame, compares them by hash with those of the last drawn frame,
 * and redraws the rectangles where the two differ. begin() turns the drawn frame into the old one.
 * fill(), draw(), text() and reusePiece() go through add(), which also notes each step in the
 * horizontal bands it touches. finish() marks changed rows per band and column, joins neighbouring
 * columns into rectangles and draws the steps of the band again inside them. The order is
 * therefore begin(), recording, finish().
 */
#include "port/sdl/canvas.h"

#include <algorithm>
#include <bit>
#include <functional>
#include <utility>

namespace {
// Odd, so that the multiplication in combinedHash() maps different values to different products.
constexpr std::uint64_t seed = 0x9E3779B97F4A7C15;
std::uint64_t combinedHash(std::uint64_t a, std::uint64_t b) {
  // A multiplication carries only towards the higher bits. The shift in the next line brings them
  // back into the lower half.
  a = (a ^ b) * seed;
  return a ^ a >> 32;
}
// The casts to 32 bits matter for negative numbers: without the second one, the sign of b would
// overwrite a. For example, packed(1, -1) is 0x1FFFFFFFF.
std::uint64_t packed(int a, int b) { return std::uint64_t(std::uint32_t(a)) << 32 | std::uint32_t(b); }
std::uint64_t hashOf(port::Rect r) { return combinedHash(combinedHash(seed, packed(r.x, r.y)), packed(r.w, r.h)); }
}  // namespace

bool Canvas::Step::hides(port::Rect part) const {
  // A text never hides what is below it, because there are gaps between its letters. A fill needs
  // the full alpha 0xFF in its top byte.
  const bool isOpaque = !font && (from.first ? from.isOpaque : color >> 24 == 0xFF);
  return isOpaque && raster::common(area, part) == part;
}

void Canvas::begin(port::Size size, raster::Target into) {
  if (size != size_ || into.first != target_.first || into.pitch != target_.pitch) redrawAll();
  size_ = size;
  target_ = into;
  columns_ = (size.w + columnWidth - 1) / columnWidth;
  // Only a drawn frame may become the one to compare with, because lastSteps_ must describe the
  // pixels that are in the target now. If the frame was not drawn, the older lastSteps_ stay.
  if (std::exchange(isDrawn_, false)) {
    std::swap(steps_, lastSteps_);
    std::swap(texts_, lastTexts_);
    std::swap(pieces_, lastPieces_);
  } else {
    lastPieces_.clear();  // the last frame was recorded, but never drawn
  }
  steps_.clear();
  texts_.clear();
  pieces_.clear();
  bands_.resize(std::size_t((size.h + bandHeight - 1) / bandHeight));
  for (auto& band : bands_) band.clear();
}

void Canvas::add(Step step) {
  // Nothing checks the band numbers here, so an area outside the frame would write past bands_.
  // With y = 40 and h = 20, the last row is 59, and the step goes into bands 0 and 1.
  const port::Rect a = step.area;
  if (a.w <= 0 || a.h <= 0) return;
  if (std::exchange(isDrawn_, false)) redrawAll();  // finish() has drawn this frame already: draw all of it again
  const auto number = std::uint32_t(steps_.size());
  for (int band = a.y / bandHeight; band <= (a.y + a.h - 1) / bandHeight; band++)
    bands_[std::size_t(band)].push_back(number);
  steps_.push_back(std::move(step));
}

void Canvas::fill(port::Rect area, raster::Pixel color) {
  add({.area = area, .hash = combinedHash(hashOf(area), color), .from = {}, .owner = nullptr, .color = color});
}

void Canvas::draw(port::Rect area, raster::Source from, std::shared_ptr<const void> owner) {
  // The hash covers the address and the strides of the pixels, not their values. Pixels that are
  // overwritten in place count as unchanged.
  const auto hash =
      combinedHash(combinedHash(hashOf(area), std::uint64_t(from.first)), packed(int(from.right), int(from.down)));
  add({.area = area, .hash = hash, .from = from, .owner = std::move(owner)});
}

void Canvas::text(port::Rect clip, const TextFont& font, std::string_view utf8, float x, float y, raster::Pixel color) {
  // The clipped area is what gets compared and drawn. The step keeps only a pointer to the font,
  // so the font must live until finish() has drawn the frame.
  const port::Rect area = raster::common(font.area(utf8, x, y), clip);
  // The exact bits of x and y are part of the hash, because a move by a fraction of a pixel can
  // change the letters without changing the area.
  auto hash = combinedHash(combinedHash(hashOf(area), std::uint64_t(&font)),
                           packed(std::bit_cast<int>(x), std::bit_cast<int>(y)));
  hash = combinedHash(combinedHash(hash, color), std::hash<std::string_view>()(utf8));
  const auto textStart = std::uint32_t(texts_.size());
  texts_ += utf8;
  add({.area = area,
       .hash = hash,
       .from = {},
       .owner = nullptr,
       .font = &font,
       .text = textStart,
       .length = std::uint32_t(utf8.size()),
       .x = x,
       .y = y,
       .color = color});
}

// Copies the steps of a piece from the last frame if it had the same name at the same position in
// the order. The piece is noted even if the result is false, so that the next frame can find it.
// On false, no step has been added.
bool Canvas::reusePiece(const void* name, bool isSame) {
  const auto number = pieces_.size();
  pieces_.push_back({name, std::uint32_t(steps_.size())});
  // A piece ends where the next one begins, so the last piece of a frame is never reused: of three
  // pieces, only numbers 0 and 1 can be.
  if (!isSame || isLost_ || number + 1 >= lastPieces_.size() || lastPieces_[number].name != name) return false;
  for (auto i = lastPieces_[number].first; i < lastPieces_[number + 1].first; i++) {
    // Copied, not moved, because markDifferences() still needs the old step. Its text moves to a
    // new place in texts_, so the offset must change too. The hash doesn't contain the offset and
    // stays valid.
    Step step = lastSteps_[i];
    step.text = std::uint32_t(texts_.size());
    texts_.append(lastTexts_, lastSteps_[i].text, step.length);
    add(std::move(step));
  }
  return true;
}

void Canvas::drawStep(const Step& step, port::Rect part) const {
  const port::Rect seen = raster::common(step.area, part);
  if (seen.w <= 0) return;
  if (step.font) {
    const auto utf8 = std::string_view(texts_).substr(step.text, step.length);
    return step.font->draw(target_, seen, utf8, step.x, step.y, step.color);
  }
  if (!step.from.first) return raster::fill(target_, seen, step.color);
  raster::Source from = step.from;
  // Skips the part of the picture that is cut off. If seen begins 3 pixels further right and 2
  // further down than the step, first moves by 3 * right + 2 * down.
  from.first += (seen.x - step.area.x) * from.right + (seen.y - step.area.y) * from.down;
  raster::draw(target_, seen, from);
}

// Draws the steps of a band inside part. Begins with the last step that covers all of part, because nothing below it
// can be seen.
void Canvas::draw(const std::vector<std::uint32_t>& band, port::Rect part) const {
  auto first = band.size();
  while (first > 0 && !steps_[band[--first]].hides(part)) {
  }
  for (; first < band.size(); first++) drawStep(steps_[band[first]], part);
}

// Keeps one range that contains both, including the rows between them: 3 to 5 and 10 to 12 become
// 3 to 12.
void Canvas::Span::add(Span other) {
  *this = isEmpty() ? other : Span{std::min(top, other.top), std::max(bottom, other.bottom)};
}

void Canvas::markChanged(port::Rect a) {
  const int right = a.x + a.w, bottom = a.y + a.h;
  // An area with x = 20, y = 40, w = 30 and h = 20 marks columns 1 to 3, with rows 40 to 48 in
  // band 0 and 48 to 60 in band 1.
  for (int band = a.y / bandHeight; band * bandHeight < bottom; band++) {
    const Span inside{std::max(a.y, band * bandHeight), std::min(bottom, (band + 1) * bandHeight)};
    for (int column = a.x / columnWidth; column * columnWidth < right; column++)
      spans_[std::size_t(band * columns_ + column)].add(inside);
  }
}

// Finds the steps that only one of the two frames has, or that have changed their order. Their areas must be drawn.
void Canvas::markDifferences() {
  // Search only this many steps of one frame for a step of the other. If too many were added or removed at one place,
  // all steps after them count as changed.
  constexpr std::ptrdiff_t searchLength = 8;
  auto now = steps_.begin(), then = lastSteps_.begin();
  // Returns from itself if the step isn't found. This is unambiguous, because it is called only
  // when the first steps of both frames differ.
  const auto findStep = [&](auto from, auto end, const Step& step) {
    end = from + std::min(searchLength, end - from);
    const auto found = std::find_if(from, end, [&](auto& s) { return s.hash == step.hash; });
    return found == end ? from : found;
  };
  while (now != steps_.end() && then != lastSteps_.end()) {
    if (now->hash == then->hash) {
      now++, then++;
      continue;
    }
    const auto added = findStep(now, steps_.end(), *then), removed = findStep(then, lastSteps_.end(), *now);
    // If the old frame has A B C and the new one A X B C, B is found one step after X. Only X is
    // marked, and the comparison goes on with B in both. If neither search succeeds, one step was
    // replaced by another, and both areas are marked.
    if (added != now) std::for_each(now, added, [&](auto& s) { markChanged(s.area); }), now = added;
    else if (removed != then) std::for_each(then, removed, [&](auto& s) { markChanged(s.area); }), then = removed;
    else markChanged(now++->area), markChanged(then++->area);
  }
  std::for_each(now, steps_.end(), [&](auto& s) { markChanged(s.area); });
  std::for_each(then, lastSteps_.end(), [&](auto& s) { markChanged(s.area); });
}

const std::vector<port::Rect>& Canvas::finish() {
  changed_.clear();
  // A second call without new steps returns an empty list, unless the pixels were lost in between.
  // The returned list is valid until the next call.
  if (std::exchange(isDrawn_, true) && !isLost_) return changed_;
  spans_.assign(bands_.size() * std::size_t(columns_), {});
  if (std::exchange(isLost_, false)) markChanged({0, 0, size_.w, size_.h});
  else markDifferences();
  auto band = bands_.begin();
  for (auto row = spans_.begin(); row != spans_.end(); row += columns_, band++)
    for (auto first = row, end = row + columns_; first != end;) {
      if (first->isEmpty()) {
        first++;
        continue;
      }
      const int left = int(first - row) * columnWidth;
      Span rows;
      // Joins neighbouring changed columns into one rectangle that contains the rows of all of
      // them. Columns 2 and 3 with rows 5 to 12 and 10 to 30 give x = 32, y = 5, w = 32, h = 25.
      for (; first != end && !first->isEmpty(); first++) rows.add(*first);
      // The last column may reach beyond the frame: a width of 100 has 7 columns, which end at
      // 112.
      const int right = std::min(int(first - row) * columnWidth, size_.w);
      changed_.push_back({left, rows.top, right - left, rows.bottom - rows.top});
      draw(*band, changed_.back());
    }
  return changed_;
}
