/*
 * Blends pixels into memory and scales pictures, four pixels at a time where it can. fill(),
 * draw() and drawShape() go through an area row by row and give blendRow() a row source that fits
 * the order of the pixels in memory; blendRow() then lays them over the old ones. A Resizer works
 * out its weights once, when it is made. Its run() first scales the old rows that it needs in
 * width, and then mixes several of them into each new row.
 */
#include "port/sdl/raster.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace raster {
namespace {
// Four pixels are handled at once. To multiply them, each is split into two halves, one with red and blue and one with
// alpha and green. Each byte then has 16 bits for its result.
using Pixels4 = Pixel __attribute__((vector_size(16)));
using Words8 = std::uint16_t __attribute__((vector_size(16)));
constexpr Pixel twoBytes = 0x00FF00FF;

Pixels4 load(const Pixel* p) {
  Pixels4 v;
  std::memcpy(&v, p, sizeof v);
  return v;
}

// half * factor / 255, rounded.
Pixels4 multiplied(Pixels4 half, Words8 factor) {
  // Gives the rounded quotient without a division. In the largest case, 255 * 255 + 128 = 65153,
  // adding the upper byte, 254, makes 65407, which still fits into 16 bits, and the result is 255.
  const Words8 v = (Words8)half * factor + 128;
  return (Pixels4)((v + (v >> 8)) >> 8);
}

// Multiplies each byte of a pixel by that pixel's factor / 255.
Pixels4 scaled(Pixels4 pixels, Pixels4 factor) {
  const auto both = (Words8)(factor | factor << 16);
  return multiplied(pixels & twoBytes, both) | multiplied(pixels >> 8 & twoBytes, both) << 8;
}

// Multiplies each byte of one pixel by factor / 255.
Pixel scaled(Pixel pixel, Pixel factor) {
  const auto multiplied = [factor](Pixel half) {
    half = half * factor + 0x00800080;
    return (half + (half >> 8 & twoBytes)) >> 8 & twoBytes;
  };
  return multiplied(pixel & twoBytes) | multiplied(pixel >> 8 & twoBytes) << 8;
}

// Blends four new pixels over the old ones.
void blendFour(Pixel* to, Pixels4 over) {
  std::uint64_t half[2];
  std::memcpy(half, &over, sizeof half);
  if (!(half[0] | half[1])) return;
  constexpr std::uint64_t opaque = 0xFF000000FF000000;
  // If all four are opaque, the old pixels needn't be read. Otherwise the sum can't overflow a
  // byte, because a premultiplied colour isn't above its alpha: 128 over 255 gives 128 + 255 * 127
  // / 255 = 255.
  if ((half[0] & half[1] & opaque) != opaque) over += scaled(load(to), 255 - (over >> 24));
  std::memcpy(to, &over, sizeof over);
}

// The sources that a row can be drawn from. Each can return one pixel, or four at once.
struct Forward {
  const Pixel* first;
  Pixel one(int i) const { return first[i]; }
  Pixels4 four(int i) const { return load(first + i); }
};
struct Backward {
  const Pixel* first;
  Pixel one(int i) const { return first[-i]; }
  Pixels4 four(int i) const { return __builtin_shufflevector(load(first - i - 3), Pixels4{}, 3, 2, 1, 0); }
};
struct Across {
  const Pixel* first;
  std::ptrdiff_t step;
  Pixel one(int i) const { return first[i * step]; }
  Pixels4 four(int i) const { return Pixels4{one(i), one(i + 1), one(i + 2), one(i + 3)}; }
};
struct Plain {
  Pixel color;
  Pixel one(int) const { return color; }
  Pixels4 four(int) const { return Pixels4{color, color, color, color}; }
};
struct Shape {
  const std::uint8_t* coverage;
  Pixel color;
  Pixel one(int i) const { return scaled(color, coverage[i]); }
  Pixels4 four(int i) const {
    const std::uint8_t* c = coverage + i;
    return c[0] | c[1] | c[2] | c[3] ? scaled(Plain{color}.four(0), Pixels4{c[0], c[1], c[2], c[3]}) : Pixels4{};
  }
};

template <class Row>
void blendRow(Pixel* to, int count, Row row) {
  int i = 0;
  // Whole groups of four come first and the last one to three pixels singly, so that nothing
  // beyond count is read or written: 10 pixels are two groups and then pixels 8 and 9.
  for (; i + 4 <= count; i += 4) blendFour(to + i, row.four(i));
  for (; i < count; i++)
    if (const Pixel over = row.one(i)) to[i] = over + scaled(to[i], 255 - (over >> 24));
}
}  // namespace

port::Rect common(port::Rect a, port::Rect b) {
  const int left = std::max(a.x, b.x), top = std::max(a.y, b.y);
  return {left, top, std::min(a.x + a.w, b.x + b.w) - left, std::min(a.y + a.h, b.y + b.h) - top};
}

Pixel premultiplied(port::Color c) { return scaled(0xFF000000 | Pixel(c.r) << 16 | Pixel(c.g) << 8 | c.b, c.a); }

port::Color plain(Pixel p) {
  const int a = int(p >> 24);
  const auto channel = [&](int shift) {
    return a ? std::uint8_t(std::min(255, (int(p >> shift & 255) * 255 + a / 2) / a)) : 0;
  };
  return {std::uint8_t(channel(16)), std::uint8_t(channel(8)), std::uint8_t(channel(0)), std::uint8_t(a)};
}

void fill(Target to, port::Rect area, Pixel color) {
  for (int y = area.y; y < area.y + area.h; y++)
    if (color >> 24 == 255) std::fill_n(to.at(area.x, y), area.w, color);
    else blendRow(to.at(area.x, y), area.w, Plain{color});
}

void draw(Target to, port::Rect area, Source from) {
  for (int y = area.y; y < area.y + area.h; y++, from.first += from.down) {
    Pixel* row = to.at(area.x, y);
    if (from.right == 1 && from.isOpaque) std::copy_n(from.first, area.w, row);
    else if (from.right == 1) blendRow(row, area.w, Forward{from.first});
    else if (from.right == -1) blendRow(row, area.w, Backward{from.first});
    else blendRow(row, area.w, Across{from.first, from.right});
  }
}

void drawShape(Target to, port::Rect area, const std::uint8_t* coverage, int pitch, Pixel color) {
  for (int y = area.y; y < area.y + area.h; y++, coverage += pitch)
    blendRow(to.at(area.x, y), area.w, Shape{coverage, color});
}

namespace {
// With 256, dividing by the sum is a shift by 8, and the largest total, 255 * 256 + 128 = 65408,
// still fits into 16 bits.
constexpr int weightSum = 256;  // the weights for each new pixel add up to this

struct Sum {
  Words8 redBlue{}, alphaGreen{};
  void add(Pixels4 pixels, Pixels4 weight) {
    redBlue += (Words8)(pixels & twoBytes) * (Words8)weight;
    alphaGreen += (Words8)(pixels >> 8 & twoBytes) * (Words8)weight;
  }
  Pixels4 result() const {
    return (Pixels4)((redBlue + weightSum / 2) >> 8) | (Pixels4)((alphaGreen + weightSum / 2) >> 8) << 8;
  }
};

int padded(int count) { return (count + 3) / 4 * 4; }
}  // namespace

Resizer::Axis::Axis(int from, int to) : size(to), first(std::size_t(padded(to))) {
  const double step = double(from) / to, covered = std::max(step, 1.0);
  count = std::min(from, int(std::ceil(covered)) + 1);
  weights.resize(first.size() * std::size_t(count));
  for (int i = 0; i < to; i++) {
    // When a picture is enlarged, each new pixel blends two neighbours. When it is shrunk, each new pixel is the mean
    // of exactly the area that it covers.
    const double left = (i + 0.5) * step - covered / 2, right = left + covered;
    first[i] = std::clamp(int(std::floor(left)), 0, from - count);
    int given = 0, largest = 0;
    const auto weight = [&](int tap) -> Pixel& { return weights[std::size_t(tap) * first.size() + i]; };
    for (int tap = 0; tap < count; tap++) {
      // Outside the picture, the pixel at its edge is repeated.
      const double start = first[i] + tap == 0 ? left : std::max(left, double(first[i] + tap));
      const double end = first[i] + tap == from - 1 ? right : std::min(right, first[i] + tap + 1.0);
      // From 4 to 8 pixels, new pixel 3 covers 1.25 to 2.25, so old pixel 1 gets 0.75 * 256 = 192
      // and old pixel 2 gets 64.
      weight(tap) = Pixel(std::max(0.0, end - start) / covered * weightSum + 0.5);
      given += int(weight(tap));
      if (weight(tap) > weight(largest)) largest = tap;
    }
    // Rounding can miss the sum: three equal parts get 85 each, 255 in all, and would darken 255
    // to 254. The largest weight takes the difference.
    weight(largest) += Pixel(weightSum - given);
    // Sum multiplies 16 bits at a time, so it needs the weight in both halves. This must come
    // after the correction above.
    for (int tap = 0; tap < count; tap++) weight(tap) |= weight(tap) << 16;
  }
}

int Resizer::Axis::firstAfter(int pixel) const {
  // Searches only the real entries, where first never decreases. The padding after them is 0 and
  // would break the order.
  return int(std::upper_bound(first.begin(), first.begin() + size, pixel) - first.begin());
}

Resizer::Resizer(port::Size from, port::Size to)
    : from_(from), to_(to), across_(from.w, to.w), down_(from.h, to.h), rows_(across_.first.size() * down_.count) {}

port::Rect Resizer::affectedArea(port::Rect a) const {
  // New pixel i is made of the old pixels first[i] to first[i] + count - 1. It is affected if
  // first[i] is above a.x - count and not beyond the last changed pixel. From 4 to 8 pixels, a
  // change of old pixel 2 gives the new pixels 3 to 7.
  const int left = across_.firstAfter(a.x - across_.count), top = down_.firstAfter(a.y - down_.count);
  return {left, top, across_.firstAfter(a.x + a.w - 1) - left, down_.firstAfter(a.y + a.h - 1) - top};
}

void Resizer::mixColumns(const Pixel* from, int left, int right, Pixel* to) const {
  for (int x = left; x < right; x += 4) {
    Sum sum;
    const int* first = across_.first.data() + x;
    for (int tap = 0; tap < across_.count; tap++) {
      const Pixel* p = from + tap;
      sum.add(Pixels4{p[first[0]], p[first[1]], p[first[2]], p[first[3]]},
              load(across_.weights.data() + std::size_t(tap) * across_.first.size() + x));
    }
    const Pixels4 four = sum.result();
    std::memcpy(to + x, &four, sizeof four);
  }
}

void Resizer::run(Target from, Target to, port::Rect part) {
  // Groups start at multiples of 4, so that they stay within the padded rows. Up to three pixels
  // on either side of the part are therefore made again, with the values that scaling the whole
  // picture would give.
  const int left = part.x / 4 * 4, right = part.x + part.w;
  struct Row {
    const Pixel* first;
    Pixels4 weight;
  };
  std::vector<Row> rows(std::size_t(down_.count));
  int next = 0;
  for (int y = part.y; y < part.y + part.h; y++) {
    for (int tap = 0; tap < down_.count; tap++) {
      const int number = down_.first[y] + tap;
      // rows_ is a ring: old row n takes the place of row n - count, which isn't needed any more,
      // as down_.first never decreases. next is the row after the last one mixed, so a row that
      // serves several new rows is mixed once in a run.
      Pixel* row = rows_.data() + number % down_.count * across_.first.size();
      if (number >= next) mixColumns(from.at(0, number), left, right, row), next = number + 1;
      const Pixel weight = down_.weights[std::size_t(tap) * down_.first.size() + y];
      rows[tap] = {row, Pixels4{weight, weight, weight, weight}};
    }
    for (int x = left; x < right; x += 4) {
      Sum sum;
      for (auto& row : rows) sum.add(load(row.first + x), row.weight);
      const Pixels4 four = sum.result();
      // The last group may be cut short: with a width of 10, only two pixels are left at x = 8,
      // and writing four would go past the end of the row.
      if (to_.w - x >= 4) std::memcpy(to.at(x, y), &four, sizeof four);
      else std::memcpy(to.at(x, y), &four, sizeof(Pixel) * std::size_t(to_.w - x));
    }
  }
}
}  // namespace raster
