#pragma once
// The line of the messages window: what the running TAB's player writes there, and the item that goes with it; and the
// turn in which all that he writes is said.
#include <string>

#include "base/ref.h"

class ChatTab;
class Item;
class TField;

namespace TinNhan {
TField& GetLine();  // keeps its text while the window is closed
void SendTyped();
std::string GetSendLabel();  // "Gửi", or the seconds to wait

// The next message carries the item while its link is still in the text.
enum ItemList { BAG, BOX, BODY };
struct LinkedItem {
  int list = -1, index = -1;
  Ref<Item> item;  // null: no link
};
void LinkItem(const Ref<Item>& item, ItemList list);
LinkedItem TakeLinkedItem(const std::string& text);

struct Said {
  Ref<ChatTab> to;
  std::string text;
  int pauseMs;  // after it
  LinkedItem linked = {};
};
void SayInTurn(const Said& said);  // at once, or after the pause of the one before; an order never waits
}  // namespace TinNhan
