#pragma once
// Decides which item the automatic upgrade takes next and what it needs for that, from the current account's settings,
// its character's items and the server's tables. Changes nothing.
#include <array>
#include <optional>

#include "panel/items/items.h"

namespace upgrade {
struct Choice {
  Ref<Item> item;     // null: there is nothing to upgrade
  int bodySlot = -1;  // where the item is worn; -1: it lies in the bag
};
Choice chooseItem();
bool isWanted(const Item& item);         // true: the item can be upgraded, and the player wants a higher level
bool isReserved(const Ref<Item>& item);  // true: the automatic upgrade is on and lists this item, so keep it

inline constexpr int stoneKinds = 12;
using Stones = std::array<int, stoneKinds>;  // how many stones of each kind, by item template
Stones stonesInBag();
bool mayWaste();
// The stones for one upgrade from `level`; empty: the available ones don't suffice, are too small or would be wasted.
std::optional<Stones> stonesFor(const Item& item, int level, const Stones& available,
                                bool mayWaste = upgrade::mayWaste());
bool areStonesTooSmall(const Item& item);  // true: the stones are worth enough, but one attempt can't take so many
bool hasStonesToBegin(const Item& item);   // true: enough stones for the next levels; see the setting UpgradeBatch

inline constexpr std::array smithMaps{10, 17, 22, 32, 38, 43, 48};  // villages with a smith: the player chooses one

// ---- Insurances. With an insurance, a failure costs no level.
inline constexpr std::array insurances{242, 284, 285, 475};  // item templates, by kind
int insuranceKind(int level);                                // -1: no insurance is used at that level

// ---- One attempt
struct Materials {
  GameScr::Items items;  // stacks of the bag, the insurance last
  Array<int> counts;     // how many are taken from each stack
};
std::optional<Materials> materialsFor(const Item& item);
}  // namespace upgrade
