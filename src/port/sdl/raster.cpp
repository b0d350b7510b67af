/*
 * Draws on premultiplied 32-bit pixels, with alpha in the top byte and red, green and blue below
 * it. fill, draw and stamp walk the rows of an area and, unless pixels can be copied straight,
 * pass them to coverRow, which blends four at a time and leaves the rest of the row to coverSome.
 * None of the three cuts the area to the target, so the caller must. resized works apart from
 * them: it weighs the source pixels along both axes and sums them into a new picture.
 */
#include "port/sdl/raster.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace raster {
namespace {
// Four pixels at a time.
using Bytes16 = std::uint8_t __attribute__((vector_size(16)));
using Words8 = std::uint16_t __attribute__((vector_size(16)));
using Pixels4 = Pixel __attribute__((vector_size(16)));

Pixels4 load(const Pixel* p) {
  Pixels4 v;
  std::memcpy(&v, p, sizeof v);
  return v;
}

// value * factor / 255, rounded, in every byte.
Words8 part(Words8 value, Words8 factor) {
  // Rounds without a division and stays within 16 bits: 255 * 255 + 128 is 65153, its high byte
  // 254 makes that 65407, and the high byte of this is 255.
  value = value * factor + 128;
  return (value + (value >> 8)) >> 8;
}

Bytes16 narrow(Words8 low, Words8 high) {
  return __builtin_shufflevector((Bytes16)low, (Bytes16)high, 0, 2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22, 24, 26, 28,
                                 30);
}

constexpr Bytes16 kZero = {};

Words8 low(Bytes16 v) {
  // Index 16 picks a zero byte, so each byte widens to a word of the same value.
  return (Words8)__builtin_shufflevector(v, kZero, 0, 16, 1, 16, 2, 16, 3, 16, 4, 16, 5, 16, 6, 16, 7, 16);
}
Words8 high(Bytes16 v) {
  return (Words8)__builtin_shufflevector(v, kZero, 8, 16, 9, 16, 10, 16, 11, 16, 12, 16, 13, 16, 14, 16, 15, 16);
}

// Lays new pixels over those that are there.
void cover(Pixel* to, Pixels4 over) {
  std::uint64_t half[2];
  std::memcpy(half, &over, sizeof half);
  // Premultiplied pixels that are fully transparent are all zero and change nothing.
  if (!(half[0] | half[1])) return;
  constexpr std::uint64_t kOpaque = 0xFF000000FF000000;
  if ((half[0] & half[1] & kOpaque) != kOpaque) {
    // Inverting turns an alpha a into 255 - a. The shuffles below repeat it for all four channels
    // of its pixel.
    const auto clear = (Bytes16)~over;  // the alpha bytes: how much stays visible
    const auto clearLow =
        (Words8)__builtin_shufflevector(clear, kZero, 3, 16, 3, 16, 3, 16, 3, 16, 7, 16, 7, 16, 7, 16, 7, 16);
    const auto clearHigh =
        (Words8)__builtin_shufflevector(clear, kZero, 11, 16, 11, 16, 11, 16, 11, 16, 15, 16, 15, 16, 15, 16, 15, 16);
    const auto under = (Bytes16)load(to);
    // No byte carries into the next: a premultiplied channel is at most a, and what remains of the
    // pixel below is at most 255 - a.
    over += (Pixels4)narrow(part(low(under), clearLow), part(high(under), clearHigh));
  }
  std::memcpy(to, &over, sizeof over);
}

void coverSome(Pixel* to, const Pixel* over, int count) {
  // Works in buffers of four, so that nothing beyond the end of the row is read or written.
  Pixel from[4] = {}, under[4] = {};
  std::copy_n(over, count, from);
  std::copy_n(to, count, under);
  cover(under, load(from));
  std::copy_n(under, count, to);
}

// read4(i) gives the pixels i to i + 3 of the row.
template <class Read4, class Read1>
void coverRow(Pixel* to, int count, Read4 read4, Read1 read1) {
  int i = 0;
  for (; i + 4 <= count; i += 4) cover(to + i, read4(i));
  if (i == count) return;
  Pixel rest[4];
  for (int k = 0; i + k < count; k++) rest[k] = read1(i + k);
  coverSome(to + i, rest, count - i);
}

// Steps of 1 and -1 load four neighbours at once; for -1 the load begins three pixels earlier and
// the shuffle reverses them. Other steps gather the pixels one by one.
void drawRow(Pixel* to, int count, const Pixel* from, std::ptrdiff_t step) {
  const auto one = [=](int i) { return from[i * step]; };
  if (step == 1)
    coverRow(
        to, count, [=](int i) { return load(from + i); }, one);
  else if (step == -1)
    coverRow(
        to, count, [=](int i) { return __builtin_shufflevector(load(from - i - 3), Pixels4{}, 3, 2, 1, 0); }, one);
  else
    coverRow(
        to, count,
        [=](int i) {
          return Pixels4{one(i), one(i + 1), one(i + 2), one(i + 3)};
        },
        one);
}

Pixel scaledBy(Pixel color, std::uint8_t coverage) {
  Pixel result = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    // The same rounding as in part: 200 at coverage 128 gives 25728, then 25828, and so 100.
    const Pixel v = (color >> shift & 255) * coverage + 128;
    result |= (v + (v >> 8)) >> 8 << shift;
  }
  return result;
}
}  // namespace

// The colour starts with alpha 255, so scaling by c.a leaves exactly c.a as the alpha.
Pixel premultiplied(port::Color c) { return scaledBy(0xFF000000 | Pixel(c.r) << 16 | Pixel(c.g) << 8 | c.b, c.a); }

port::Color plain(Pixel p) {
  const int a = int(p >> 24);
  const auto channel = [&](int shift) {
    // Undoes the scaling with some loss: 100 at alpha 128 becomes 199, though it may have been
    // 200. Alpha 0 gives black.
    return a ? std::uint8_t(std::min(255, (int(p >> shift & 255) * 255 + a / 2) / a)) : 0;
  };
  return {std::uint8_t(channel(16)), std::uint8_t(channel(8)), std::uint8_t(channel(0)), std::uint8_t(a)};
}

void fill(Target to, port::Rect area, Pixel color) {
  const Pixels4 four = {color, color, color, color};
  for (int y = area.y; y < area.y + area.h; y++) {
    if (color >> 24 == 255) std::fill_n(to.at(area.x, y), area.w, color);
    else
      coverRow(
          to.at(area.x, y), area.w, [=](int) { return four; }, [=](int) { return color; });
  }
}

void draw(Target to, port::Rect area, Source from) {
  for (int y = 0; y < area.h; y++) {
    Pixel* row = to.at(area.x, area.y + y);
    const Pixel* source = from.first + y * from.down;
    if (from.isOpaque && from.right == 1) std::copy_n(source, area.w, row);
    else drawRow(row, area.w, source, from.right);
  }
}

void stamp(Target to, port::Rect area, const std::uint8_t* coverage, int pitch, Pixel color) {
  const Pixels4 four = {color, color, color, color};
  // All four pixels have the same colour, so these two serve for the upper half as well.
  const Words8 ink = low((Bytes16)four);
  for (int y = 0; y < area.h; y++, coverage += pitch) {
    const auto read4 = [=](int i) {
      std::uint32_t bytes;
      std::memcpy(&bytes, coverage + i, 4);
      if (!bytes) return Pixels4{};
      // Holds four coverage bytes, one for each pixel; the shuffles repeat each of them for the
      // pixel's four channels.
      const auto m = (Bytes16)Pixels4{bytes};
      return (Pixels4)narrow(
          part(ink, (Words8)__builtin_shufflevector(m, kZero, 0, 16, 0, 16, 0, 16, 0, 16, 1, 16, 1, 16, 1, 16, 1, 16)),
          part(ink, (Words8)__builtin_shufflevector(m, kZero, 2, 16, 2, 16, 2, 16, 2, 16, 3, 16, 3, 16, 3, 16, 3, 16)));
    };
    coverRow(to.at(area.x, area.y + y), area.w, read4, [=](int i) { return scaledBy(color, coverage[i]); });
  }
}

namespace {
// One wanted pixel along an axis: the pixels it covers and how much of each.
struct Span {
  int first = 0;
  std::vector<float> weights;
};

std::vector<Span> spans(int from, int length, int wanted) {
  std::vector<Span> result;
  const double step = double(length) / wanted, reach = std::max(step, 1.0);
  for (int i = 0; i < wanted; i++) {
    // Enlarged, neighbours blend into each other; shrunk, a pixel takes exactly its share.
    const double middle = from + (i + 0.5) * step, left = middle - reach / 2, right = middle + reach / 2;
    // Shrinking 4 pixels to 2 gives the first span pixels 0 and 1 at 0.5 each. Enlarging 2 to 4
    // gives it pixels -1 and 0 at 0.25 and 0.75. The 1e-9 keeps rounding errors from adding a
    // pixel with almost no weight.
    Span span{int(std::floor(left + 1e-9)), {}};
    for (int p = span.first; p < right - 1e-9; p++)
      span.weights.push_back(float((std::min(right, p + 1.0) - std::max(left, double(p))) / reach));
    result.push_back(std::move(span));
  }
  return result;
}
}  // namespace

std::vector<Pixel> resized(const std::vector<Pixel>& picture, port::Size size, port::Rect part, port::Size wanted) {
  std::vector<Pixel> result(std::size_t(wanted.w) * wanted.h);
  const auto columns = spans(part.x, part.w, wanted.w), rows = spans(part.y, part.h, wanted.h);
  const int right = std::min(part.x + part.w, size.w), bottom = std::min(part.y + part.h, size.h);
  const int left = std::max(part.x, 0), top = std::max(part.y, 0);
  for (int y = 0; y < wanted.h; y++)
    for (int x = 0; x < wanted.w; x++) {
      // The conversion to Pixel below cuts off fractions, so starting at 0.5 rounds the sum.
      float sum[4] = {0.5f, 0.5f, 0.5f, 0.5f};
      for (int v = 0; v < int(rows[y].weights.size()); v++)
        for (int u = 0; u < int(columns[x].weights.size()); u++) {
          // Colours don't come in from beside the part: its edge goes on instead. Outside the picture is nothing.
          const int sx = std::clamp(columns[x].first + u, part.x, part.x + part.w - 1);
          const int sy = std::clamp(rows[y].first + v, part.y, part.y + part.h - 1);
          // The weight of a skipped pixel isn't shared among the others, so the result fades to
          // transparent there.
          if (sx < left || sy < top || sx >= right || sy >= bottom) continue;
          const Pixel p = picture[std::size_t(sy) * size.w + sx];
          const float weight = rows[y].weights[v] * columns[x].weights[u];
          for (int c = 0; c < 4; c++) sum[c] += float(p >> 8 * c & 255) * weight;
        }
      Pixel& p = result[std::size_t(y) * wanted.w + x];
      // Without the limit, a sum slightly too big would spill into the next channel.
      for (int c = 0; c < 4; c++) p |= Pixel(std::min(sum[c], 255.0f)) << 8 * c;
    }
  return result;
}
}  // namespace raster
