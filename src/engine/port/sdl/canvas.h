#pragma once
// A frame is drawn anew each time, though most of it stays the same. So what is drawn is only written down at first,
// the picture is divided into cells, and at the end those cells are drawn whose steps are not those of the frame
// before. Callers clip. Main thread.
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "port/sdl/fonts.h"
#include "port/sdl/raster.h"

class Canvas {
 public:
  void begin(port::Size size, raster::Target into);  // its pixels hold what the frame before left there
  void fill(port::Rect area, raster::Pixel color);
  void draw(port::Rect area, raster::Source from, std::shared_ptr<const void> owner);  // of the source's pixels
  void text(port::Rect clip, const TextFont& font, std::string_view utf8, float x, float y, raster::Pixel color);
  const std::vector<port::Rect>& finish();  // where something looks different now
  void forget() { shown_.clear(); }         // somebody else has written to the pixels: all is drawn again

 private:
  static constexpr int cellSize = 48;
  struct Step {
    port::Rect area;
    raster::Source from;                // of a picture
    std::shared_ptr<const void> owner;  // held for a frame more: no other picture can stand at that address meanwhile
    const TextFont* font = nullptr;
    std::uint32_t text = 0, length = 0;
    float x = 0, y = 0;
    raster::Pixel color = 0;
    bool hides(port::Rect part) const;  // all that was drawn there before it
  };
  void add(Step step, std::uint64_t mark);
  void draw(int row, port::Rect part) const;
  void run(const Step& step, port::Rect part) const;

  port::Size size_;
  raster::Target into_;
  int columns_ = 0, rows_ = 0;
  std::vector<Step> steps_, before_;
  std::string texts_;
  std::vector<std::vector<std::uint32_t>> bands_;  // for each row of cells the numbers of its steps
  std::vector<std::uint64_t> wanted_, shown_;      // for each cell a number that stands for all its steps
  std::vector<port::Rect> changed_;
};
