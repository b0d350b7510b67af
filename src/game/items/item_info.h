#pragma once
// The box that tells what the selected item is: beside the grid of the open panel.
#include <string>

#include "base/ref.h"
#include "base/value.h"
#include "ui/area.h"

class Item;
class mGraphics;

namespace GameScr {
void askForDetails(Item& item);            // once, and again when no answer has come for a while
void showItemInfo(const Ref<Item>& item);  // asks the server for what isn't known of it yet
Ref<Item> getShownItem();                  // null while the box is closed
// After the open panel. The note comes first; while nothing is selected it stands there alone, or else a hint.
void paintItemInfo(mGraphics& g, const std::string& note = "");
void paintItemInfo(mGraphics& g, const Area& box, const std::string& note = "");
Area infoBoxBeside(const Area& cell);  // where the box stands that tells of what lies in that cell
}  // namespace GameScr
