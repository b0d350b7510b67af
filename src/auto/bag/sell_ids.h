#pragma once
// The items that the running TAB sells automatically (Preferences::sellIds): a list of places, of which the free ones
// hold -1.
namespace Handle {
void AddSellId(int itemTemplate);
void RemoveSellId(int itemTemplate);
void CompactSellIds();  // the free places go to the end
}  // namespace Handle
