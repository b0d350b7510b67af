#pragma once
// The quick menu: a column of switches for automatic play above the "Menu" button of the HUD.
#include <string>
#include <vector>

class mGraphics;

namespace GameScr {
inline bool isQuickMenuOpen = false;
std::vector<std::string> getQuickMenuItems();
void onQuickMenuItem(const std::string& entry);
void openQuickMenu();  // shows the same entries as an ordinary menu, for use by keys
void paintQuickMenu(mGraphics& g);
}  // namespace GameScr
