#pragma once
// The box over the messages window that tells what an item is; a tap beside it closes it.
#include "base/ref.h"
#include "ui/area.h"

class Item;

namespace TinNhan {
void ShowItem(const Ref<Item>& item, const Area& beside = {});  // nowhere: in the middle of the screen
Ref<Item> GetShownItem();                                       // null: closed
}  // namespace TinNhan
