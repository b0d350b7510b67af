#pragma once
// Texts of the server with coloured lines. "c" and a digit at the beginning of a line set the colour for this line and
// the lines below it.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class mFont;
class mGraphics;
namespace panel {
class RowList;
}

namespace GameScr {
constexpr int colouredLineHeight = 12;
// Paints the visible lines, on the left or in the middle of their rows.
void paintColouredRows(mGraphics& g, panel::RowList& rows, const Array<std::string>& lines, int align);
std::string withoutColour(const std::string& line);
Ref<mFont> fontOfLine(const std::string& line, const Ref<mFont>& above);  // above: the font of the line above
}  // namespace GameScr
