/*
 * Draws lines of text one below the other and picks the font of each from a mark of two characters
 * at its start. The mark is cut off before drawing. A line without a mark takes the font of the
 * line above, so a caller that asks for fonts line by line must go from the top down.
 */
#include "game/goods/coloured_lines.h"

#include "platform/mFont.h"
#include "platform/mGraphics.h"

namespace {
bool hasColour(const std::string& line) {
  return line.size() > 1 && line[0] == 'c' && line[1] >= '0' && line[1] <= '9';
}

const Ref<mFont>& fontOf(char digit) {
  // The digit is the index: "c3" gives style11. hasColour() must have checked it, as there is no
  // range check here.
  const Ref<mFont>* const fonts[] = {&mFont::style10, &mFont::style4,  &mFont::style7,  &mFont::style11,
                                     &mFont::style1,  &mFont::style13, &mFont::style12, &mFont::style2,
                                     &mFont::style14, &mFont::style15};
  return *fonts[digit - '0'];
}
}  // namespace

namespace GameScr {
std::string withoutColour(const std::string& line) { return hasColour(line) ? line.substr(2) : line; }
Ref<mFont> fontOfLine(const std::string& line, const Ref<mFont>& above) {
  return hasColour(line) ? fontOf(line[1]) : above;
}

void paintColouredLines(mGraphics& g, const Array<std::string>& lines, int x, int y, int align) {
  // Lines before the first mark look as if they had "c0".
  auto font = mFont::style10;
  for (auto& line : lines) {
    font = fontOfLine(line, font);
    font->drawString(g, withoutColour(line), x, y, align);
    y += colouredLineHeight;
  }
}
}  // namespace GameScr
