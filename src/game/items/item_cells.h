#pragma once
// Paints items in the square cells of the panels; cellSize is their size. A grid starts at the popup's content origin
// and shows five rows, or fewer in a low window. It also sets up the panel's scroll, whose index is the number of the
// cell.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class Item;
class mGraphics;

namespace GameScr {
// Paints one cell; x, y: its top left corner. addedLevel: shows the item as it would be after so many more upgrades.
void paintItemCell(mGraphics& g, const Ref<Item>& item, int x, int y, int addedLevel = 0, int inset = 0);
void paintEmptyCell(mGraphics& g, int x, int y);
void paintSelectCursor(mGraphics& g, int x, int y);
void paintItemUpgradeGlow(mGraphics& g, int x, int y, int level);  // x, y: centre of the cell

// Why the open panel doesn't accept an item, which is then painted dark; null: it does.
using Refusal = const std::string* (*)(const Ref<Item>& item);
void paintBagGrid(mGraphics& g, const Array<Ref<Item>>& items, Refusal refuse = nullptr);

// Whole tabs with frame, title and money. An empty list of goods, and an empty box, haven't arrived yet; then the tab
// asks the player to wait.
void paintGoodsTab(mGraphics& g, const Array<std::string>& tabNames, const Array<Ref<Item>>& goods, bool isAnimated);
void paintBagTab(mGraphics& g, const Array<std::string>& tabNames, Refusal refuse = nullptr);
void paintItemBoxTab(mGraphics& g, const Array<std::string>& tabNames);
}  // namespace GameScr
