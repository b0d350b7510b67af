#pragma once
// A text of the server in lines. One that begins with "c" and a digit has that colour, and so have the lines below it.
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
// Those to be seen, from the left or in the middle of each row's place.
void paintColouredRows(mGraphics& g, panel::RowList& rows, const Array<std::string>& lines, int align);
std::string withoutColour(const std::string& line);
Ref<mFont> fontOfLine(const std::string& line, const Ref<mFont>& above);  // above: of the line before it
}  // namespace GameScr
