#pragma once
// Paints the workshops: one or two cells for the item that is worked on, a grid for the materials, and notes about
// price and chance. Positions are relative to the popup, in logical pixels.
#include <cstdint>
#include <string>

#include "panel/service_panel.h"

class mFont;

namespace GameScr {
ServicePanel::Block workItemCell(const Ref<Item>& item);
ServicePanel::Block workItemPair(const Ref<Item>& first, const Ref<Item>& second);
ServicePanel::Block stagedGrid(const Items& staged, int rows, bool hasCounts = false);
ServicePanel::Block refineGrid();  // the cells of the panels that refine stones and crystals

// A copy of the item as it would be at that level. Made again only if the item, its details or the level change.
Ref<Item> previewAtLevel(const Ref<Item>& item, int level);

void paintWorkshop(mGraphics& g);  // frame, title and cells, and the player's money
void paintArrow(mGraphics& g);     // between the cells of a pair
void paintPlus(mGraphics& g);
void paintLevel(mGraphics& g, int level, bool isSecond);  // beside the first or the second cell of a pair
void paintResult(mGraphics& g, int x, int y);             // the animation of a result, over the cell at x, y

// Writes lines of text below a grid, from top to bottom.
class Notes {
 public:
  Notes(mGraphics& g, int top) : g_(g), y_(top) {}
  void write(const Ref<mFont>& font, const std::string& line);
  void writeHint(const std::string& line);
  void writeFact(const std::string& line);
  void writePrice(const std::string& pattern, std::int64_t amount, bool canPay);
  void writeChance(std::int64_t percent);

 private:
  mGraphics& g_;
  int y_;
};
int notesTop(const ServicePanel::Block& grid);  // y on the screen where the notes below the grid begin
}  // namespace GameScr
