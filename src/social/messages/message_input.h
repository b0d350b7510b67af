#pragma once
// The text field of the messages window, and the item that is sent with the text. For the current account.
#include <string>

#include "base/ref.h"

class Item;
class TField;

namespace TinNhan {
TField& GetTextField();  // the text field; each conversation keeps its own unsent text
void SaveDraft();
void SendTyped();
// True if the shown view takes typed messages and voice messages now. If it doesn't, the footer shows the reason.
bool CanSend(std::string& reason);
constexpr int pauseMs = 3000;  // pause after each message that is sent here
void ForgetWorldPrice();       // the next typed message to the world channel must be confirmed again
std::string GetSendLabel();    // "Gửi", or the seconds to wait

// An item to which the typed text links. It is sent with the text, except to the world channel. ItemList tells whether
// the item is in the bag, in the storage box or worn.
enum ItemList { BAG, BOX, BODY };
struct LinkedItem {
  int list = -1, index = -1;
  Ref<Item> item;  // null: no link
};
void LinkItem(const Ref<Item>& item, ItemList list);
// Returns the link, or an empty one if the text no longer contains it or the item has moved or changed.
LinkedItem CheckLink(LinkedItem linked, const std::string& text);
}  // namespace TinNhan
