#pragma once
// Commands for the items in the player's bag; their parameter is the item. Also sorts the bag and adds received items.
#include <string>

#include "base/ref.h"

class Item;
class Message;
class Value;

namespace GameScr {
void openItemMenu(const Value& item);
void useFromBag(const Value& item);
void sortBag();
void showSortedBag(Message& m);  // sorts the bag like the server; the cursor follows the selected item
// Puts a received item into the bag. If the slot was empty and selected, selects another one, so that the next key
// press isn't for the new item.
void addReceivedItem(int slot, const Ref<Item>& item);
}  // namespace GameScr

// An entry in the menu of an item of the bag. A feature adds rows beside its code:
//   const BagCommand row{BagCommand::AfterSell, getCaption, giveAway};
class BagCommand {
 public:
  enum Place { AfterUse, AfterDrop, AfterSell };      // below which entry of the menu it stands
  using Caption = std::string (*)(const Item& item);  // returns "" if the item has no such entry
  BagCommand(Place place, Caption caption, void (*run)(const Value& item));
};
