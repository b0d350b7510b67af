#pragma once
// A text of the server in lines. One that begins with "c" and a digit has that colour, and so have the lines below it.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class mFont;
class mGraphics;

namespace GameScr {
constexpr int colouredLineHeight = 12;
void paintColouredLines(mGraphics& g, const Array<std::string>& lines, int x, int y, int align);
std::string withoutColour(const std::string& line);
Ref<mFont> fontOfLine(const std::string& line, const Ref<mFont>& above);  // above: of the line before it
}  // namespace GameScr
