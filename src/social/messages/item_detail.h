#pragma once
// The box over the messages window with the details of an item. A tap beside the box closes it.
#include "base/ref.h"
#include "ui/area.h"

class Item;

namespace TinNhan {
// Opens the box above the given area; without an area, in the middle of the screen.
void ShowItem(const Ref<Item>& item, const Area& beside = {});
Ref<Item> GetShownItem();  // null while the box is closed
}  // namespace TinNhan
