#pragma once
// The buttons of the HUD that open something: the grid beside the minimap, the side page (in place of the fight
// buttons) and the quick menu. To add a button to the grid or the side page, add a row to its table.
#include <span>

#include "ui/area.h"

class HudImage;
class mGraphics;

namespace GameScr {
struct HudFeature {
  HudImage& picture;
  void (*open)();
  int column, row;              // counted from the top left in the grid, from the bottom right on the side page
  HudImage* held = nullptr;     // the picture while it is pressed
  bool (*hasNews)() = nullptr;  // true: the button gets a red dot
  bool isFitted = false;        // scales the picture to the size of the others
};
std::span<const HudFeature> gridFeatures();
std::span<const HudFeature> sideFeatures();

Area gridButton(const HudFeature& feature);
Area gridArea();    // all buttons of the grid
Area gridHandle();  // folds and unfolds the grid
Area sideButton(const HudFeature& feature);

void paintFeatureBar(mGraphics& g);
void paintSideFeatures(mGraphics& g);
void paintPageButton(mGraphics& g);
void paintQuickMenu(mGraphics& g);
}  // namespace GameScr
