#pragma once
// The line of the messages window: what the running TAB's player writes there, and the item that goes with it.
#include <string>

#include "base/ref.h"

class Item;
class TField;

namespace TinNhan {
TField& GetLine();  // its text is for the conversation that is shown, and waits there
void LeaveLine();
void SendTyped();
void ForgetWorldPrice();     // the next line to all the world asks first
std::string GetSendLabel();  // "Gửi", or the seconds to wait

// The next message carries the item while its link is still in the text.
enum ItemList { BAG, BOX, BODY };
struct LinkedItem {
  int list = -1, index = -1;
  Ref<Item> item;  // null: no link
};
void LinkItem(const Ref<Item>& item, ItemList list);
LinkedItem CheckLink(LinkedItem linked, const std::string& text);  // empty: not any more
}  // namespace TinNhan
