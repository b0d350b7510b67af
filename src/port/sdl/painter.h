#pragma once
// The painter: draws a frame in memory, for the window to show or for a test to look at. Main thread, except upload.
#include "port/port.h"
#include "port/sdl/fonts.h"
#include "port/sdl/raster.h"

class MemoryPainter : public port::Painter {
 public:
  explicit MemoryPainter(port::Store& store) : store_(store) {}

  void begin(port::Size screen);  // a frame of that many screen pixels
  // The finished frame, in the screen's size. Good until the next begin().
  const std::vector<raster::Pixel>& finish();
  bool save(const std::string& file);  // the same as a PNG file

  port::TexturePtr upload(const port::Bitmap&) override;
  port::FontPtr openFont(std::string_view resource, int pixels) override;
  void scale(float) override;
  void clip(const port::Rect* r) override;
  void fill(const port::RectF&, port::Color) override;
  void line(float x1, float y1, float x2, float y2, port::Color) override;
  void draw(const port::Texture&, const port::Rect& src, const port::RectF& dst, port::Turn) override;
  void text(const port::Font&, std::string_view utf8, float x, float y, port::Color, float scale) override;
  port::Bitmap screenshot() override;

 private:
  raster::Target target() { return {frame_.data(), size_.w}; }

  port::Store& store_;
  Fonts fonts_;
  port::Size screen_, size_;  // size_: of the frame while it is drawn
  float scale_ = 1;
  port::Rect clip_;
  std::vector<raster::Pixel> frame_, resized_;
  std::optional<raster::Resizer> resizer_;
};
