#pragma once
// The painter: draws a frame in memory, for the window to show or for a test to look at. Main thread, except upload.
#include "port/port.h"
#include "port/sdl/canvas.h"
#include "port/sdl/fonts.h"
#include "port/sdl/raster.h"

class MemoryPainter : public port::Painter {
 public:
  explicit MemoryPainter(port::Store& store) : store_(store) {}

  // A frame of that many screen pixels, drawn into those given or into memory of its own; stretched to another size if
  // one is wanted.
  void begin(port::Size screen, raster::Target into = {}, port::Size wanted = {});
  raster::Target finish();  // the finished frame, good until the next begin()
  const std::vector<port::Rect>& changed() const { return changed_; }  // what finish() gave another look
  void forget() { canvas_.forget(); }  // what was shown is gone: the next frame is drawn whole
  bool save(const std::string& file);  // the same as a PNG file

  port::TexturePtr upload(const port::Bitmap&) override;
  port::FontPtr openFont(std::string_view resource, int pixels) override;
  void scale(float) override;
  void clip(const port::Rect* r) override;
  void fill(const port::RectF&, port::Color) override;
  void line(float x1, float y1, float x2, float y2, port::Color) override;
  void draw(const port::Texture&, const port::Rect& src, const port::RectF& dst, port::Turn) override;
  void text(const port::Font&, std::string_view utf8, float x, float y, port::Color, float scale, float rim) override;
  bool again(const void* piece, bool isSame) override { return canvas_.again(piece, isSame); }
  port::Bitmap screenshot() override;

 private:
  void start();

  port::Store& store_;
  Fonts fonts_;
  port::Size screen_, size_, shownSize_;  // size_: of the frame while it is drawn
  float scale_ = 1;
  port::Rect clip_;
  Canvas canvas_;
  std::vector<port::Rect> changed_;
  raster::Target shown_, drawn_;  // the screen's pixels, and those that are drawn on: the same when none is resized
  std::vector<raster::Pixel> ownScreen_, scaled_;
  std::optional<raster::Resizer> resizer_;
};
