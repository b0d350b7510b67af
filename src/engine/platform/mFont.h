#pragma once
// A text style: a font with its colour and shadow. To draw a text: mFont::style10->drawString(g, "Xin chào", x, y,
// mFont::CENTER). Logical pixels; widths are rounded up. Main thread.
#include <memory>
#include <string>
#include <string_view>

#include "base/MyVector.h"
#include "base/array.h"
#include "base/ref.h"

class mGraphics;
namespace port {
struct Font;
}

class mFont : public Object {
 public:
  static constexpr int LEFT = 0, RIGHT = 1, CENTER = 2;
  // The kinds of text that rise over characters and monsters, such as lost hit points.
  static constexpr int FLY_TEXT_0 = 0, FLY_TEXT_1 = 1, FLY_TEXT_2 = 2, FLY_TEXT_3 = 3, FLY_TEXT_4 = 4, FLY_TEXT_5 = 5,
                       FLY_TEXT_6 = 6, FLY_TEXT_7 = 7, FLY_TEXT_8 = 8;

  // The colours are in the table of mFont.cpp. There is no style 6; style 0 measures but draws nothing.
  static inline Ref<mFont> style0, style1, style2, style3, style4, style5, style7, style8, style9;
  static inline Ref<mFont> style10, style11, style12, style13, style14, style15, style16, style17, style18, style19;
  static inline Ref<mFont> style20, style21, style22, style23, style24, style25, style26, style27, style28, style29;
  static inline Ref<mFont> style30, style31, style32, style33, style34, style35, style36, style37;
  static void loadStyles();

  explicit mFont(int style);

  int getWidth(std::string_view text);
  int getHeight();

  void drawString(mGraphics& g, std::string_view text, int x, int y, int align);
  void drawStringShadow(mGraphics& g, std::string_view text, int x, int y, int align, const Ref<mFont>& shadow);
  // size: the font height in units of 1.3 logical pixels (1.6 at zoom 3 and 4). 6.2 is a small text.
  void drawStringScaled(mGraphics& g, std::string_view text, int x, int y, int align, float size);
  void drawStringShadowScaled(mGraphics& g, std::string_view text, int x, int y, int align, const Ref<mFont>& shadow,
                              float size);
  // Draws the text as large as fits into the box, in its centre.
  void drawStringInBox(mGraphics& g, std::string_view text, float x, float y, float w, float h);

  // Splits the text into lines that are at most maxWidth wide, at spaces if possible.
  MyVector<std::string> splitToList(std::string_view text, int maxWidth);
  Array<std::string> splitToArray(std::string_view text, int maxWidth);

  static constexpr int none = -1;
  struct Look {
    int font = 2, color = none, shadow = none;  // font: its number in res/fonts.txt; colours: 0xRRGGBB
  };

 private:
  const port::Font* font();
  static Look lookOf(int style, const mFont* shadow = nullptr);
  int width(std::string_view text, float scale);
  void draw(mGraphics& g, std::string_view text, int x, int y, int align, Look look, float scale);

  int style_;
  int loadedZoom_ = 0, pixels_ = 0;
  std::shared_ptr<port::Font> font_;
};
