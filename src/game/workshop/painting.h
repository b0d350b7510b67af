#pragma once
// How the workshops look: one or two cells for what is worked on, below them a grid for what it takes, then notes on
// price and chance. Positions are those in the popup, in logical pixels.
#include <cstdint>
#include <string>

#include "game/panel/service_panel.h"

class mFont;

namespace GameScr {
ServicePanel::Block mainCell(const Ref<Item>& item);
ServicePanel::Block mainPair(const Ref<Item>& first, const Ref<Item>& second);
ServicePanel::Block stagedGrid(const Items& staged, int rows, bool hasCounts = false);
ServicePanel::Block refineGrid();  // the whole side of both kinds of refining

Ref<Item> previewAt(const Ref<Item>& item, int level);  // as if it were upgraded so far; a new one when it changes

void paintWorkshop(mGraphics& g);  // frame, title and cells, and the player's money
void paintArrow(mGraphics& g);     // between the cells of a pair
void paintPlus(mGraphics& g);
void paintLevel(mGraphics& g, int level, bool isSecond);  // beside a cell of the pair
void paintResult(mGraphics& g, int x, int y);  // the running animation of a result, around the middle of that cell

// Lines below a grid, the next under the last.
class Notes {
 public:
  Notes(mGraphics& g, int top) : g_(g), y_(top) {}
  void write(const Ref<mFont>& font, const std::string& line);
  void hint(const std::string& line);
  void fact(const std::string& line);
  void price(const std::string& pattern, std::int64_t amount, bool canPay);
  void chance(std::int64_t percent);

 private:
  mGraphics& g_;
  int y_;
};
int below(const ServicePanel::Block& grid);  // where its notes start
}  // namespace GameScr
