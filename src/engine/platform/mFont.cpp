/*
 * Measures, draws and wraps text in numbered styles, each with a font and colours from one table.
 * loadStyles() creates the shared style objects, and each opens its font through font() when it
 * first needs it and again after a change of zoom level. Methods that use font_ or pixels_ must
 * call font() first, because it sets both. Callers give and get logical pixels while fonts are
 * measured in screen pixels, so sizes are converted by the zoom level. Most ways of drawing end in
 * draw(); drawStringInBox() calculates its own scale and position.
 */
#include "platform/mFont.h"

#include <algorithm>
#include <array>
#include <map>
#include <sstream>

#include "base/text.h"
#include "platform/mGraphics.h"
#include "port/port.h"

namespace {
constexpr int none = mFont::none, black = 0x000000, grey = 0x555555;
constexpr int red = 0xFF0000, blue = 0x8CCBFF;  // a pure blue could not be read on a panel

// Font number, text colour and, for some, shadow colour. The position of an entry is its style
// number, so an entry inserted in the middle would change the look of all later styles.
constexpr std::array<mFont::Look, 40> looks = {{
    {},
    {3, red},
    {3, blue},
    {3, 0xCE00FF},
    {3, 0xFEA900},
    {3, 0x00FF00},
    {},
    {3, 0xFFFFFF},
    {1, 0x000000},
    {1, 0x00FEFE},
    {1, 0xFFFFFF},
    {1, 0xFFEB04},
    {1, 0x555555},
    {1, red},
    {1, blue},
    {1, 0x83C629},
    {3, 0xEDE017},
    {0, 0xFFEB04, black},
    {0, 0xFF0000, black},
    {0, 0x00FF00, black},
    {0, 0xFFFFFF, black},
    {0, 0xF49B38, black},
    {4, 0xFFEB04, grey},
    {4, 0xFF0000, grey},
    {4, 0x00FF00, grey},
    {4, 0xFFFFFF, grey},
    {4, 0xF49B38, grey},
    {1, 0x0048A8},  // for light backgrounds
    {5, 0xFF0000, grey},
    {5, 0xFFFFFF, grey},
    {5, 0xFFEB04, black},
    {5, 0x00FF00, grey},
    {5, 0xF49B38, grey},
    {5, 0x0000FF, grey},
    {1, 0x48FE00},
    {1, 0x8C4400, 0x9A7257},
    {5, 0x570000},
    {1, 0x8C4400},
    {1, 0xB09C88},  // faint, but readable on a panel
    {1, 0x0080FF},  // words in the bubbles of the messages window
}};

port::Color opaque(int rgb) { return {std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb)}; }

struct Face {
  std::string file;
  int pixels = 0;  // at zoom 1
};

// Reads res/fonts.txt. Each line has the name of a font, its file and its height.
const std::map<std::string, Face>& faces() {
  static const std::map<std::string, Face> faces = [] {
    std::map<std::string, Face> result;
    const auto file = port::get().store.resource("res/fonts.txt");
    // Without the file the map is empty. font() then returns null and no text is drawn.
    std::istringstream lines(file ? std::string(file->begin(), file->end()) : "");
    for (std::string line; std::getline(lines, line);) {
      std::istringstream words(line);
      std::string name;
      Face face;
      // Skips comments and lines that lack one of the three values. If a name occurs twice, the
      // later line counts.
      if (!line.starts_with('#') && words >> name >> face.file >> face.pixels) result[name] = face;
    }
    return result;
  }();
  return faces;
}

// Converts a text size to pixels at the current zoom level.
int scaledPixels(float size) {
  constexpr std::array<float, 5> factors = {1.311f, 1.311f, 2.622f, 4.8f, 6.4f};
  // At zoom 2, size 10 gives 26.22 and so 26 pixels. The clamp keeps the index within the table.
  return int(size * factors[std::size_t(std::clamp(mGraphics::zoomLevel, 0, 4))]);
}

// Rounds up, so that text doesn't get less room than it needs: 5 pixels at zoom 2 give 3.
int logical(int pixels) { return (pixels + mGraphics::zoomLevel - 1) / mGraphics::zoomLevel; }
}  // namespace

void mFont::loadStyles() {
  // The position in this list becomes the style number. The null keeps place 6, so that the styles
  // after it stay at their own numbers.
  Ref<mFont>* const styles[] = {&style0,  &style1,  &style2,  &style3,  &style4,  &style5,  nullptr,  &style7,
                                &style8,  &style9,  &style10, &style11, &style12, &style13, &style14, &style15,
                                &style16, &style17, &style18, &style19, &style20, &style21, &style22, &style23,
                                &style24, &style25, &style26, &style27, &style28, &style29, &style30, &style31,
                                &style32, &style33, &style34, &style35, &style36, &style37};
  for (int i = 0; i < int(std::size(styles)); i++)
    if (styles[i]) *styles[i] = make<mFont>(i);
}

mFont::mFont(int style) : style_(style) {}

const port::Font* mFont::font() {
  if (loadedZoom_ == mGraphics::zoomLevel) return font_.get();
  // Set before anything can fail, so that a missing font isn't looked up for every text, but only
  // after the zoom level has changed.
  loadedZoom_ = mGraphics::zoomLevel;
  font_ = nullptr;
  const int number = style_ >= 0 && style_ < int(looks.size()) ? looks[std::size_t(style_)].font : 2;
  const auto face = faces().find(text("normalFont", number));
  if (face == faces().end()) return nullptr;
  pixels_ = face->second.pixels * loadedZoom_;
  font_ = port::get().painter.openFont(text("res/fonts/", face->second.file), pixels_);
  return font_.get();
}

int mFont::width(std::string_view text, float scale) {
  return text.empty() || !font() ? 0 : logical(font_->measure(text, scale).w);
}

int mFont::getWidth(std::string_view text) { return width(text, 1); }

int mFont::getHeight() {
  constexpr int lineGap = 2;
  // The gap is added in screen pixels: a line height of 15 at zoom 2 gives (15 + 2 + 1) / 2 = 9.
  // Without a font, 10 still keeps lines apart.
  return font() ? logical(font_->lineHeight() + lineGap) : 10;
}

void mFont::drawString(mGraphics& g, std::string_view text, int x, int y, int align) {
  draw(g, text, x, y, align, lookOf(style_), 1);
}

void mFont::drawStringShadow(mGraphics& g, std::string_view text, int x, int y, int align, const Ref<mFont>& shadow) {
  draw(g, text, x, y, align, lookOf(style_, &*shadow), 1);
}

void mFont::drawStringScaled(mGraphics& g, std::string_view text, int x, int y, int align, float size) {
  drawStringShadowScaled(g, text, x, y, align, nullptr, size);
}

void mFont::drawStringShadowScaled(mGraphics& g, std::string_view text, int x, int y, int align,
                                   const Ref<mFont>& shadow, float size) {
  if (!font()) return;
  // Scales the font that is already open instead of opening another size. pixels_ is valid here
  // because font() has succeeded.
  const float scale = float(scaledPixels(size)) / float(pixels_);
  draw(g, text, x, y, align, lookOf(style_, shadow ? &*shadow : nullptr), scale);
}

void mFont::drawStringInBox(mGraphics& g, std::string_view text, float x, float y, float w, float h) {
  if (text.empty() || w <= 0 || h <= 0 || lookOf(style_).color == none || !font()) return;
  const port::Size size = font_->measure(text);
  const auto zoom = float(mGraphics::zoomLevel);
  // The tighter direction decides: a text of 200 by 20 pixels in a box of 50 by 20 at zoom 2 gives
  // min(100 / 200, 40 / 20) = 0.5. Small text is enlarged in the same way. The 1 avoids a division
  // by zero for text without width.
  const float scale = std::min(w * zoom / float(std::max(size.w, 1)), h * zoom / float(size.h));
  const port::Size drawn = font_->measure(text, scale);
  g.drawString(text, x + (w - float(drawn.w) / zoom) / 2, y + (h - float(drawn.h) / zoom) / 2, *font_,
               opaque(lookOf(style_).color), scale);
}

mFont::Look mFont::lookOf(int style, const mFont* shadow) {
  if (style < 0 || style >= int(looks.size())) return {};
  Look look = looks[std::size_t(style)];
  // Takes the text colour of the other style, not its shadow colour. Without another style, the
  // shadow from the table stays.
  if (shadow) look.shadow = lookOf(shadow->style_).color;
  return look;
}

void mFont::draw(mGraphics& g, std::string_view text, int x, int y, int align, Look look, float scale) {
  if (text.empty() || look.color == none || !font()) return;
  // x is the right end or the middle of the text here and becomes its left end. The width is
  // measured at the scale used for drawing, else scaled text would be off.
  if (align == RIGHT) x -= width(text, scale);
  if (align == CENTER || align == 3) x -= width(text, scale) / 2;
  x -= look.font == 0 ? 3 : 1;
  y -= look.font == 0 ? 3 : 0;
  // The shadow is half a pixel below the text, or to the right of it for font 0, which mostly draws numbers. It is also
  // half a pixel thicker on all sides, so that the text can be read on any background.
  constexpr float halfPixel = 0.5f;
  const float right = look.font == 0 ? halfPixel : 0, down = halfPixel - right;
  if (look.shadow != none)
    g.drawString(text, float(x) + right, float(y) + down, *font_, opaque(look.shadow), scale, halfPixel);
  // Drawn last, so that it lies on top of its shadow.
  g.drawString(text, float(x), float(y), *font_, opaque(look.color), scale);
}

// Adds letter by letter to the current line until it is too wide, then breaks at its last space
// or, without one, before the letter that no longer fits. start is the first byte of the line, at
// the letter being tested. Each break moves start forward, so the loop ends even if maxWidth is 0.
MyVector<std::string> mFont::splitToList(std::string_view text, int maxWidth) {
  MyVector<std::string> lines;
  std::size_t start = 0;
  const auto endLine = [&](std::size_t end, std::size_t next) {
    lines.addElement(std::string(text.substr(start, end - start)));
    // next lies behind the newline or space at the break, which therefore appears in neither line.
    start = next;
  };
  for (std::size_t at = 0; at < text.size();) {
    if (text[at] == '\n') {
      endLine(at, at + 1);
      at = start;
      continue;
    }
    // Includes the continuation bytes of a UTF-8 character, so that no break falls inside it.
    std::size_t end = at + 1;
    while (end < text.size() && (text[end] & 0xC0) == 0x80) end++;
    // Without this limit, characters that have no width would never end the line.
    const bool canFit = end - start <= std::size_t(4 * std::max(1, maxWidth));
    if (canFit && getWidth(text.substr(start, end - start)) <= maxWidth) {
      at = end;
      continue;
    }
    const auto space = text.substr(start, end - start).rfind(' ');
    if (space != text.npos) endLine(start + space, start + space + 1);
    else if (at == start) endLine(end, end);  // a letter wider than the line
    else endLine(at, at);
    // Letters behind the space are measured again as part of the new line. If "ab cd" has room for
    // four letters, the "d" is too much: "ab" is stored and the search goes on at "c".
    at = start;
  }
  // A rest of mere white space makes no line: "abc\n" gives one line, while "a\n\nb" keeps its
  // empty line in the middle.
  if (text.find_first_not_of(" \t\r\n", start) != text.npos) endLine(text.size(), text.size());
  return lines;
}

Array<std::string> mFont::splitToArray(std::string_view text, int maxWidth) {
  const auto lines = splitToList(text, maxWidth);
  return {lines.begin(), lines.end()};
}
