#pragma once
// The buttons of the HUD that open something: the grid beside the minimap, and the side page, which is shown in place
// of the fight buttons. To add a button, add a row to its table in features.cpp.
#include <span>

class HudImage;
class mGraphics;

namespace GameScr {
struct HudFeature {
  HudImage& picture;
  void (*open)();
  int column, row;              // counted from the top left in the grid, from the bottom right on the side page
  HudImage* held = nullptr;     // the picture while the button is pressed; null: the same picture
  bool (*hasNews)() = nullptr;  // true: the button gets a red dot
  bool isFitted = false;        // scales the picture to the size of the other buttons
};
std::span<const HudFeature> gridFeatures();
std::span<const HudFeature> sideFeatures();

void paintFeatureBar(mGraphics& g);  // the grid
bool getIsPaintGridMenu();           // the player's setting: the grid is shown
bool isFeatureBarExpanded();         // false: only the handle of the grid is shown
void setFeatureBarExpanded(bool isExpanded);
void paintSideFeatures(mGraphics& g);
void paintPageButton(mGraphics& g);
}  // namespace GameScr
