#pragma once
// Draws frames in memory, for the window to show or for a test to check. Main thread; upload() may be called from any
// thread.
#include "port/port.h"
#include "port/sdl/canvas.h"
#include "port/sdl/fonts.h"
#include "port/sdl/raster.h"

class MemoryPainter : public port::Painter {
 public:
  explicit MemoryPainter(port::Store& store) : store_(store) {}

  // Begins a frame of this size. It is drawn into the given pixels, or into memory of the painter if there are none. If
  // wanted is given, the finished frame is scaled to that size.
  void begin(port::Size screen, raster::Target into = {}, port::Size wanted = {});
  raster::Target finish();                                             // valid until the next begin()
  const std::vector<port::Rect>& changed() const { return changed_; }  // the areas that the last finish() has changed
  void redrawAll() { canvas_.redrawAll(); }  // call it if the old pixels are lost: finish() then draws everything
  bool save(const std::string& file);        // saves the frame as a PNG file

  port::TexturePtr upload(const port::Bitmap&) override;
  port::FontPtr openFont(std::string_view resource, int pixels) override;
  void scale(float) override;
  void clip(const port::Rect* r) override;
  void fill(const port::RectF&, port::Color) override;
  void line(float x1, float y1, float x2, float y2, port::Color) override;
  void draw(const port::Texture&, const port::Rect& src, const port::RectF& dst, port::Turn) override;
  void text(const port::Font&, std::string_view utf8, float x, float y, port::Color, float scale, float rim) override;
  bool reusePiece(const void* piece, bool isSame) override { return canvas_.reusePiece(piece, isSame); }
  port::Bitmap screenshot() override;

 private:
  void start();

  port::Store& store_;
  Fonts fonts_;
  port::Size screen_, size_, finishedSize_;  // size_: before scaling; finishedSize_: after it
  float scale_ = 1;
  port::Rect clip_;
  Canvas canvas_;
  std::vector<port::Rect> changed_;
  // The finished frame and the one to draw on. Both are the same if nothing is scaled.
  raster::Target finishedFrame_, frame_;
  std::vector<raster::Pixel> ownScreen_, scaled_;
  std::optional<raster::Resizer> resizer_;
};
