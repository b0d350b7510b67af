/*
 * Splits the colour mark, two characters, from a line's text and turns it into a font. A line
 * without a mark inherits the font of the line above, so painting has to follow the lines from the
 * first one.
 */
#include "panel/coloured_lines.h"

#include "panel/feature_panel.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/Paint.h"

namespace {
bool hasColour(const std::string& line) {
  return line.size() > 1 && line[0] == 'c' && line[1] >= '0' && line[1] <= '9';
}

// The digit must be from 0 to 9, which hasColour() makes sure of; it is the index into the table.
const Ref<mFont>& fontOf(char digit) {
  const Ref<mFont>* const fonts[] = {&mFont::style10, &mFont::style4,  &mFont::style7,      &mFont::style11,
                                     &mFont::style1,  &mFont::style13, &Paint::faintFont(), &mFont::style2,
                                     &mFont::style14, &mFont::style15};
  return *fonts[digit - '0'];
}
}  // namespace

namespace GameScr {
std::string withoutColour(const std::string& line) { return hasColour(line) ? line.substr(2) : line; }
Ref<mFont> fontOfLine(const std::string& line, const Ref<mFont>& above) {
  return hasColour(line) ? fontOf(line[1]) : above;
}

void paintColouredRows(mGraphics& g, panel::RowList& rows, const Array<std::string>& lines, int align) {
  auto font = mFont::style10;
  int next = 0;
  rows.paint(g, [&](int row, const Area& place) {
    while (next <= row) font = fontOfLine(lines[next++], font);
    // Begin one pixel further right, because a slash reaches out to the left.
    const int x = align == mFont::CENTER ? place.x + place.w / 2 : place.x + 1;
    font->drawString(g, withoutColour(lines[row]), x, place.y, align);
  });
}
}  // namespace GameScr
