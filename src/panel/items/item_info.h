#pragma once
// The box with the details of the selected item, beside the grid of the open panel.
#include <string>

#include "base/ref.h"
#include "base/value.h"
#include "ui/area.h"

class Item;
class ItemLines;
class mGraphics;

namespace GameScr {
void askForDetails(Item& item);            // requests missing details, at most once in three seconds
void showItemInfo(const Ref<Item>& item);  // opens the box and requests missing details
Ref<Item> getShownItem();                  // null while the box is closed
using MoreLines = void (*)(ItemLines& lines, const Item& item);  // writes further lines below the details
// Paints the box; call after painting the panel. The note is written above the details. While no item is selected,
// the box contains only the note, or a hint to select an item if the note is empty.
void paintItemInfo(mGraphics& g, const std::string& note = "", MoreLines more = nullptr);
void paintItemInfo(mGraphics& g, const Area& box, const std::string& note = "", MoreLines more = nullptr);
Area infoBoxBeside(const Area& cell);  // the place for a box beside this cell
}  // namespace GameScr
