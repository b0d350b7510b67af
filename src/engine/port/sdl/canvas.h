#pragma once
// Draws only those parts of a frame that have changed. fill(), draw() and text() just record what to do. finish()
// compares these steps with the last frame and draws the areas where steps were added, removed or changed. Callers must
// clip all areas to the frame. Main thread.
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "port/sdl/fonts.h"
#include "port/sdl/raster.h"

class Canvas {
 public:
  void begin(port::Size size, raster::Target into);  // unless "into" is new, it must still contain the last frame
  void fill(port::Rect area, raster::Pixel color);
  // owner keeps the pixels of the source alive.
  void draw(port::Rect area, raster::Source from, std::shared_ptr<const void> owner);
  void text(port::Rect clip, const TextFont& font, std::string_view utf8, float x, float y, raster::Pixel color);
  bool reusePiece(const void* piece, bool isSame);  // see port::Painter
  const std::vector<port::Rect>& finish();          // draws the frame; returns the areas that have changed
  void redrawAll() { isLost_ = true; }  // call it if the old pixels are lost: finish() then draws everything

 private:
  static constexpr int bandHeight = 48, columnWidth = 16;
  struct Step {
    port::Rect area;
    std::uint64_t hash = 0;  // a hash of what the step draws
    raster::Source from;     // the pixels, if the step draws a picture
    // Keeps the picture until the next frame is compared. Otherwise a new picture could get the same address and count
    // as unchanged.
    std::shared_ptr<const void> owner;
    const TextFont* font = nullptr;
    std::uint32_t text = 0, length = 0;
    float x = 0, y = 0;
    raster::Pixel color = 0;
    bool hides(port::Rect part) const;  // true if nothing below this step can be seen in part
  };
  struct Piece {
    const void* name;
    std::uint32_t first;  // index of the first step of this piece
  };
  struct Span {
    int top = 0, bottom = 0;
    bool isEmpty() const { return top == bottom; }
    void add(Span other);
  };
  void add(Step step);
  void markDifferences();
  void markChanged(port::Rect area);
  void draw(const std::vector<std::uint32_t>& band, port::Rect part) const;
  void drawStep(const Step& step, port::Rect part) const;

  port::Size size_;
  raster::Target target_;
  int columns_ = 0;
  std::vector<Step> steps_, lastSteps_;  // of this frame, and of the last one that was drawn
  std::vector<Piece> pieces_, lastPieces_;
  std::string texts_, lastTexts_;
  bool isDrawn_ = false, isLost_ = false;
  std::vector<std::vector<std::uint32_t>> bands_;  // for each horizontal band: the indexes of its steps
  std::vector<Span> spans_;                        // the changed rows in each column of each band
  std::vector<port::Rect> changed_;
};
