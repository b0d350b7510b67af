#pragma once
// The drawing context that every paint operation gets. Coordinates are logical pixels: it multiplies them by the zoom
// level and adds its translation and the smooth-motion offset of what is being drawn. Main thread, while painting.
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
  static inline int zoomLevel = 1;  // screen pixels for a logical one, 1-4
  static constexpr int HCENTER = 1, VCENTER = 2, LEFT = 4, RIGHT = 8, TOP = 16, BOTTOM = 32;  // anchor bits
  static constexpr int CENTER = HCENTER | VCENTER, TOP_CENTER = TOP | HCENTER, BOTTOM_CENTER = BOTTOM | HCENTER;
  static constexpr int TOP_RIGHT = TOP | RIGHT;

  struct ClipState {  // screen pixels; TX, TY: the translation the clip was set under
    int X = 0, Y = 0, W = 0, H = 0, TX = 0, TY = 0;
    bool Enabled = false;
  };

  // The smooth motion of what is being drawn, in parts of a logical pixel. Null: nothing moves.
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

  // A clip stays where it was set, whatever the translation does afterwards.
  void setClip(int x, int y, int w, int h);
  void clipRect(int x, int y, int w, int h);  // what both let through
  ClipState getClipState() const { return clip_; }
  void setClipState(const ClipState& state);

  void fillRect(int x, int y, int w, int h);
  void fillRoundRect(int x, int y, int w, int h, int, int) { fillRect(x, y, w, h); }
  void drawRect(int x, int y, int w, int h);  // covers one pixel more than w and h
  void drawRoundRect(int x, int y, int w, int h, int, int) { drawRect(x, y, w, h); }
  void fillRectRawWidth(int x, int y, int widthPx, int h, int shiftPx);  // width and shift in screen pixels
  void fillRectExact(float x, float y, float w, float h);                // parts of pixels: neighbours still meet
  void drawLine(int x1, int y1, int x2, int y2);

  // Transforms are those of Sprite. An anchor of 0 is the top left corner. A null image draws nothing.
  void drawImage(const Ref<Image>& image, int x, int y, int anchor = 0);
  void drawImageTopLeft(const Ref<Image>& image, int x, int y) { drawImage(image, x, y, TOP | LEFT); }
  void drawRegion(const Ref<Image>& image, int sx, int sy, int sw, int sh, int transform, int x, int y, int anchor);
  void drawRegionScaled(const Ref<Image>& image, int sx, int sy, int sw, int sh, int transform, int x, int y,
                        int anchor, int dw, int dh);
  void drawImageStretched(const Ref<Image>& image, int x, int y, int w, int h);
  static int getImageWidth(const Ref<Image>& image);
  static int getImageHeight(const Ref<Image>& image);

  // One line of text with its top left corner there. Texts are drawn through mFont.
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

// A narrower clip until the end of a block:  ClipScope inner(g, x, y, w, h);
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
