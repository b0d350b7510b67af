#pragma once
// Draws into pixels in memory. A pixel is 0xAARRGGBB, with the colours already multiplied by alpha. Mirrored and
// rotated pictures are drawn by reading their pixels in another order. Callers must clip: nothing here checks bounds.
#include <cstddef>
#include <cstdint>
#include <vector>

#include "port/port.h"

namespace raster {
using Pixel = std::uint32_t;

struct Target {
  Pixel* first = nullptr;
  int pitch = 0;  // distance between two rows, in pixels
  Pixel* at(int x, int y) const { return first + std::ptrdiff_t(y) * pitch + x; }
};

// The pixels to draw. first is the pixel for the top left corner of the area. right and down are the steps in memory,
// in pixels, to the pixels for the next column and the next row.
struct Source {
  const Pixel* first = nullptr;
  std::ptrdiff_t right = 1, down = 0;
  bool isOpaque = false;
};

port::Rect common(port::Rect a, port::Rect b);  // the intersection; w or h isn't positive if there is none
Pixel premultiplied(port::Color c);
port::Color plain(Pixel p);

void fill(Target to, port::Rect area, Pixel color);
void draw(Target to, port::Rect area, Source from);
// Draws a shape in one colour. coverage has a byte for each pixel: how much of it the shape covers, 0 to 255.
void drawShape(Target to, port::Rect area, const std::uint8_t* coverage, int pitch, Pixel color);

// Scales pictures from one size to another. Each new pixel is a weighted mean of the old ones at its place.
class Resizer {
 public:
  Resizer(port::Size from, port::Size to);
  void run(Target from, Target to) { run(from, to, {0, 0, to_.w, to_.h}); }
  // Makes only a part of the new picture. Its pixels are the same as if the whole picture was scaled, so the parts fit
  // together.
  void run(Target from, Target to, port::Rect part);
  port::Rect affectedArea(port::Rect changed) const;  // the part of the new picture that depends on changed
  port::Size from() const { return from_; }
  port::Size to() const { return to_; }

 private:
  // For each new pixel along one axis: the first old pixel that it is made of, and the weights of that pixel and of the
  // next ones.
  struct Axis {
    Axis(int from, int to);
    int firstAfter(int pixel) const;  // the first new pixel that is made only of old pixels after `pixel`
    int size, count;
    std::vector<int> first;
    // weights[n * first.size() + i] is the weight of the old pixel first[i] + n in the new pixel i.
    std::vector<Pixel> weights;
  };
  void mixColumns(const Pixel* from, int left, int right, Pixel* to) const;

  port::Size from_, to_;
  Axis across_, down_;
  std::vector<Pixel> rows_;  // the old rows for the next new row, already scaled in width
};
}  // namespace raster
