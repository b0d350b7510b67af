#pragma once
// The box that tells what the selected item is: beside the grid of the open panel, on narrow screens over it.
#include "base/ref.h"
#include "base/value.h"
#include "ui/area.h"

class Item;
class mGraphics;

namespace GameScr {
void askForDetails(Item& item);            // once, and again when no answer has come for a while
void viewItem(const Value& item);          // the same, as a command
void showItemInfo(const Ref<Item>& item);  // asks the server for what isn't known of it yet
Ref<Item> getShownItem();                  // null while the box is closed
void paintItemInfo(mGraphics& g);          // after the open panel; a hint while nothing is selected
void paintItemInfo(mGraphics& g, const Area& box);
Area infoBoxBeside(const Area& cell);  // where the box stands that tells of what lies in that cell
}  // namespace GameScr
