#pragma once
// The quick menu: the buttons above the "Menu" button of the HUD. Most switch automatic play on and off.
#include <string>
#include <vector>

class mGraphics;

namespace GameScr {
inline bool isQuickMenuOpen = false;
std::vector<std::string> getQuickMenuItems();
void onQuickMenuItem(const std::string& entry);
void openQuickMenu();  // shows its entries as an ordinary menu, for players who use the keyboard
void paintQuickMenu(mGraphics& g);
}  // namespace GameScr
