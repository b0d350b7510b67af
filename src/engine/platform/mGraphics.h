#pragma once
// The drawing context that all paint functions get. Coordinates are logical pixels. They are multiplied by the zoom
// level; the translation and the offset for smooth motion are added. Main thread, while painting.
#include <cstdint>
#include <string_view>

#include "base/ref.h"

class Image;
namespace port {
struct Color;
struct Font;
struct Painter;
}  // namespace port

class mGraphics {
 public:
  static inline int zoomLevel = 1;  // screen pixels per logical pixel, 1-4
  static constexpr int HCENTER = 1, VCENTER = 2, LEFT = 4, RIGHT = 8, TOP = 16, BOTTOM = 32;  // anchor bits
  static constexpr int CENTER = HCENTER | VCENTER, TOP_CENTER = TOP | HCENTER, BOTTOM_CENTER = BOTTOM | HCENTER;
  static constexpr int TOP_RIGHT = TOP | RIGHT;

  struct ClipState {  // in screen pixels; TX, TY: the translation when the clip was set
    int X = 0, Y = 0, W = 0, H = 0, TX = 0, TY = 0;
    bool Enabled = false;
  };

  // Lets things move smoothly between two ticks: everything is drawn with the offset that motion() returns for the
  // current translation, in logical pixels. If motion is null, there is no offset.
  struct Shift {
    float x, y;
  };
  static inline Shift (*motion)(int translateX, int translateY) = nullptr;

  mGraphics();

  void setColor(int rgb);
  void setColorAlpha(int rgb, float alpha);

  void translate(int dx, int dy);
  int getTranslateX() const { return translateX_ / zoomLevel; }
  int getTranslateY() const { return translateY_ / zoomLevel; }

  // A clip stays where it is on the screen when the translation changes.
  void setClip(int x, int y, int w, int h);
  void clipRect(int x, int y, int w, int h);  // clips to the overlap of this rectangle and the current clip
  ClipState getClipState() const { return clip_; }
  void setClipState(const ClipState& state);

  void fillRect(int x, int y, int w, int h);
  void fillRoundRect(int x, int y, int w, int h, int, int) { fillRect(x, y, w, h); }
  void drawRect(int x, int y, int w, int h);  // covers w + 1 by h + 1 pixels
  void drawRoundRect(int x, int y, int w, int h, int, int) { drawRect(x, y, w, h); }
  void fillRectRawWidth(int x, int y, int widthPx, int h, int shiftPx);  // width and shift in screen pixels
  // For fractions of pixels. Adjacent rectangles leave no gap.
  void fillRectExact(float x, float y, float w, float h);
  void drawLine(int x1, int y1, int x2, int y2);

  // For all functions that draw an image: transform is a constant of Sprite. With anchor 0, x and y are the top left
  // corner. A null image draws nothing.
  void drawImage(const Ref<Image>& image, int x, int y, int anchor = 0);
  void drawImageTopLeft(const Ref<Image>& image, int x, int y) { drawImage(image, x, y, TOP | LEFT); }
  void drawRegion(const Ref<Image>& image, int sx, int sy, int sw, int sh, int transform, int x, int y, int anchor);
  void drawRegionScaled(const Ref<Image>& image, int sx, int sy, int sw, int sh, int transform, int x, int y,
                        int anchor, int dw, int dh);
  void drawImageStretched(const Ref<Image>& image, int x, int y, int w, int h);
  static int getImageWidth(const Ref<Image>& image);
  static int getImageHeight(const Ref<Image>& image);

  // Draws one line of text with its top left corner at x, y. Only mFont calls this; draw texts with mFont.
  void drawString(std::string_view text, float x, float y, const port::Font& font, port::Color color, float scale = 1,
                  float rim = 0);

 private:
  float screenX(float x) const;
  float screenY(float y) const;

  port::Painter& painter_;
  std::uint8_t red_ = 0, green_ = 0, blue_ = 0, alpha_ = 255;
  int translateX_ = 0, translateY_ = 0;  // screen pixels
  ClipState clip_;
};

// Clips to a smaller rectangle until the end of the block:  ClipScope inner(g, x, y, w, h);
class ClipScope {
 public:
  ClipScope(mGraphics& g, int x, int y, int w, int h) : g_(g), before_(g.getClipState()) { g.clipRect(x, y, w, h); }
  ~ClipScope() { g_.setClipState(before_); }
  ClipScope(const ClipScope&) = delete;
  ClipScope& operator=(const ClipScope&) = delete;

 private:
  mGraphics& g_;
  mGraphics::ClipState before_;
};
