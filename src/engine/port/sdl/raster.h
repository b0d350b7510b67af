#pragma once
// Draws into pixels in memory: 0xAARRGGBB, colours multiplied by their opacity beforehand. A mirrored or turned picture
// is the same pixels read in another order, so it costs no more than a plain one. Callers clip: nothing here looks at
// bounds.
#include <cstddef>
#include <cstdint>
#include <vector>

#include "port/port.h"

namespace raster {
using Pixel = std::uint32_t;

struct Target {
  Pixel* first = nullptr;
  int pitch = 0;  // pixels from one row to the next
  Pixel* at(int x, int y) const { return first + std::ptrdiff_t(y) * pitch + x; }
};

// Where the pixel for the area's top left corner stands, and the way to those for its right and lower neighbours.
struct Source {
  const Pixel* first = nullptr;
  std::ptrdiff_t right = 1, down = 0;
  bool isOpaque = false;
};

port::Rect common(port::Rect a, port::Rect b);  // no width or no height: nothing
Pixel premultiplied(port::Color c);
port::Color plain(Pixel p);

void fill(Target to, port::Rect area, Pixel color);
void draw(Target to, port::Rect area, Source from);
// Shapes in one colour; coverage holds a byte a pixel.
void stamp(Target to, port::Rect area, const std::uint8_t* coverage, int pitch, Pixel color);

// Gives pictures of one size another: every pixel becomes the mean of what it covers.
class Resizer {
 public:
  Resizer(port::Size from, port::Size to);
  void run(Target from, Target to) { run(from, to, {0, 0, to_.w, to_.h}); }
  // A part of the wanted picture. Each pixel comes out the same, whatever is asked for with it: parts meet unseen.
  void run(Target from, Target to, port::Rect part);
  port::Rect reach(port::Rect changed) const;  // what a part of the first picture has a share in
  port::Size from() const { return from_; }
  port::Size to() const { return to_; }

 private:
  // For each wanted pixel along a side: the first one it is made of, and the weight of that and those after it.
  struct Axis {
    Axis(int from, int to);
    int firstAfter(int pixel) const;  // that is made of later ones only
    int size, count;
    std::vector<int> first;
    std::vector<Pixel> weights;  // first those of the first ones
  };
  void mixColumns(const Pixel* from, int left, int right, Pixel* to) const;

  port::Size from_, to_;
  Axis across_, down_;
  std::vector<Pixel> rows_;  // those that a wanted one is made of, as wide as it already
};
}  // namespace raster
