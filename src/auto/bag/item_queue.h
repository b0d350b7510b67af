#pragma once
// Uses an item of the current account's bag automatically: once if it has a lasting effect, otherwise repeatedly while
// it is needed. The next use waits until the server has replied with the new quantity.
#include "base/ref.h"

class Item;
class ItemTemplate;

namespace ClientAutoFlow {
void QueueAutoUse(const Ref<Item>& item);
bool IsItemUsePending();                 // true: the queued item hasn't been used yet, or its last use has no reply
void OnItemUsed(int itemTemplate);       // stops using items of this kind
bool CanAutoUse(const ItemTemplate& t);  // false: its effect still runs, it isn't needed, or the next try isn't due yet
bool HasActiveEffect(const ItemTemplate& t);
}  // namespace ClientAutoFlow
