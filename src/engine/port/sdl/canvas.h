#pragma once
// A frame is drawn anew each time, though most of it stays the same. So what is drawn is only written down at first,
// and at the end compared with the frame before: only where steps have come, gone or changed are pixels drawn. Callers
// clip. Main thread.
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
  bool again(const void* piece, bool isSame);  // see port::Painter
  const std::vector<port::Rect>& finish();     // where something looks different now
  void forget() { isLost_ = true; }            // somebody else has written to the pixels: all is drawn again

 private:
  static constexpr int bandHeight = 48, columnWidth = 16;
  struct Step {
    port::Rect area;
    std::uint64_t mark = 0;             // stands for all the rest
    raster::Source from;                // of a picture
    std::shared_ptr<const void> owner;  // held for a frame more: no other picture can stand at that address meanwhile
    const TextFont* font = nullptr;
    std::uint32_t text = 0, length = 0;
    float x = 0, y = 0;
    raster::Pixel color = 0;
    bool hides(port::Rect part) const;  // all that was drawn there before it
  };
  struct Piece {
    const void* name;
    std::uint32_t first;  // of its steps
  };
  struct Span {
    int top = 0, bottom = 0;
    bool isEmpty() const { return top == bottom; }
    void add(Span other);
  };
  void add(Step step);
  void compare();
  void change(port::Rect area);
  void draw(const std::vector<std::uint32_t>& band, port::Rect part) const;
  void run(const Step& step, port::Rect part) const;

  port::Size size_;
  raster::Target into_;
  int columns_ = 0;
  std::vector<Step> steps_, shown_;  // of this frame, and of the one whose pixels are there
  std::vector<Piece> pieces_, shownPieces_;
  std::string texts_, shownTexts_;
  bool isDrawn_ = false, isLost_ = false;
  std::vector<std::vector<std::uint32_t>> bands_;  // from the top down, the numbers of their steps
  std::vector<Span> spans_;                        // what looks different now in each column of each band
  std::vector<port::Rect> changed_;
};
