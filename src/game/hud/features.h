#pragma once
// The buttons of the HUD that open something: the grid beside the minimap, the five of the second page, the quick menu.
class mGraphics;

namespace GameScr {
void paintFeatureBar(mGraphics& g);
void paintFeatureButtons(mGraphics& g);
void paintPageButton(mGraphics& g);
void paintQuickMenu(mGraphics& g);
}  // namespace GameScr
