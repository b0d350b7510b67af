#pragma once
// The buttons of the HUD that open something: the grid beside the minimap, the second page beside the world, the quick
// menu. A button of the first two is one row: what is drawn, what can be pressed and where it stands come from there.
#include <span>

#include "ui/area.h"

class HudImage;
class mGraphics;

namespace GameScr {
struct HudFeature {
  HudImage& picture;
  void (*open)();
  int column, row;              // of the grid from its top left corner, of the side from the bottom right one
  HudImage* held = nullptr;     // the pressed picture
  bool (*hasNews)() = nullptr;  // a red dot tells it
  bool isFitted = false;        // the picture takes the size of the others
};
std::span<const HudFeature> gridFeatures();
std::span<const HudFeature> sideFeatures();

Area gridButton(const HudFeature& feature);
Area gridArea();    // all of them
Area gridHandle();  // folds them
Area sideButton(const HudFeature& feature);

void paintFeatureBar(mGraphics& g);
void paintSideFeatures(mGraphics& g);
void paintPageButton(mGraphics& g);
void paintQuickMenu(mGraphics& g);
}  // namespace GameScr
