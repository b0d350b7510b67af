#pragma once
// A text of the server in lines. One that begins with "c" and a digit has that colour, and so have the lines below it.
#include <string>

#include "base/array.h"

class mGraphics;

namespace GameScr {
constexpr int colouredLineHeight = 12;
void paintColouredLines(mGraphics& g, const Array<std::string>& lines, int x, int y, int align);
std::string withoutColour(const std::string& line);
}  // namespace GameScr
