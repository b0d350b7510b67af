#pragma once
// The rows of the shown settings tab. settings_panel.cpp paints the rest of the panel.
#include <string>
#include <string_view>

#include "ui/area.h"

class mGraphics;

namespace settings {
bool hasRows(int tab);
int countLines();  // number of rows in the longest column
void paintRows(mGraphics& g);
Area areaOf(std::string_view title);  // the place of a shown row
std::string hint();                   // the explanation of the selected row; if none is selected, a hint for the tab
bool handleRows();                    // once a tick: keys and taps; true: a row has used them
}  // namespace settings
