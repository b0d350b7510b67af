#pragma once
// The check rows of the shown settings tab, for the panel around them.
#include <string>
#include <string_view>

#include "ui/area.h"

class mGraphics;

namespace settings {
bool hasRows(int tab);
int countLines();  // of the longest column
void paintRows(mGraphics& g);
Area areaOf(std::string_view title);  // of a row that is shown
std::string hint();                   // of the selected row
bool handleRows();   // one tick of keys and taps. True: it was theirs
}  // namespace settings
