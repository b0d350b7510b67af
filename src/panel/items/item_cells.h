#pragma once
// Paints items in the square cells of the panels; cellSize is the size of a cell. A grid starts at the popup's content
// origin and shows visibleGridRows() rows. Painting a grid also sets up the panel's scroll, whose `selected` is the
// number of a cell.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class Item;
class mGraphics;

namespace GameScr {
// Paints an item in its cell; x, y: top left corner. addedLevel: shows the item as if upgraded so many times more.
void paintItemCell(mGraphics& g, const Ref<Item>& item, int x, int y, int addedLevel = 0, int inset = 0);
void paintEmptyCell(mGraphics& g, int x, int y);
void paintSelectCursor(mGraphics& g, int x, int y);
void paintItemUpgradeGlow(mGraphics& g, int x, int y, int level);  // x, y: centre of the cell

// Tells why the open panel doesn't accept an item; null: the panel accepts it. Refused items are painted dark.
using Refusal = const std::string* (*)(const Ref<Item>& item);
void paintBagGrid(mGraphics& g, const Array<Ref<Item>>& items, Refusal refuse = nullptr);

// Paint whole tabs with frame, title and money. If the array of goods has size 0, the server hasn't sent it yet, and
// the tab asks the player to wait.
void paintGoodsTab(mGraphics& g, const Array<std::string>& tabNames, const Array<Ref<Item>>& goods, bool isAnimated);
void paintBagTab(mGraphics& g, const Array<std::string>& tabNames, Refusal refuse = nullptr);
}  // namespace GameScr
