#pragma once
// Items in the square cells of the panels, see cellSize. A grid stands at the popup's content origin, five rows of it
// to be seen; it sets up the panel's scroll, whose index is the number of the cell.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class Item;
class mGraphics;

namespace GameScr {
// One cell with its top left corner there. addedLevel: shown as if upgraded so much further.
void paintItemCell(mGraphics& g, const Ref<Item>& item, int x, int y, int addedLevel = 0, int inset = 0);
void paintEmptyCell(mGraphics& g, int x, int y);
void paintSelectCursor(mGraphics& g, int x, int y);
void paintItemUpgradeGlow(mGraphics& g, int x, int y, int level);  // around the middle of a cell

using Refusal = const std::string* (*)(const Ref<Item>& item);  // why it isn't taken, which dims it; null: it is
void paintBagGrid(mGraphics& g, const Array<Ref<Item>>& items, Refusal refuse = nullptr);

// Whole tabs with frame, title and money. An empty list is one that hasn't come yet.
void paintGoodsTab(mGraphics& g, const Array<std::string>& tabNames, const Array<Ref<Item>>& goods, bool isAnimated);
void paintBagTab(mGraphics& g, const Array<std::string>& tabNames, Refusal refuse = nullptr);
void paintItemBoxTab(mGraphics& g, const Array<std::string>& tabNames);
}  // namespace GameScr
