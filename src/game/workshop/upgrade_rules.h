#pragma once
// Prices and chances of upgrading and socketing, from the tables that the server has sent. If the tables have no price
// for a level, upgrading and socketing can't be started.
#include <cstdint>
#include <optional>

#include "panel/items/items.h"

namespace GameScr {
std::optional<int> tableEntry(const Array<int>& table, int index);

struct UpgradeKind {
  const Array<int>& points;  // the value that the stones must have for the full chance, by level
  const Array<int>& costs;   // in yên, by level
  int fullChance;            // percent
};
const UpgradeKind* upgradeKind(const Item& item);  // null: neither weapon, armour nor jewellery
std::optional<int> highestChance(int level);       // of a normal upgrade from this level, in percent

std::optional<int> findOptionValue(const Item& item, int option);  // the value of the option, if the item has it
bool isStone(const Ref<Item>& item);
std::int64_t stonePoints(const Items& staged, bool areStacksCounted);
// How many items of a stack in the upgrade panel are used: the whole stack, if the player has put it there. An
// automatic upgrade may use fewer; auto/craft/AutoEquipmentUpgrade.cpp sets this function.
inline int (*stagedQuantity)(const Item& item) = nullptr;
bool canPay(std::int64_t cost);  // cost: in yên; missing yên are paid in xu

// The player must confirm an upgrade if the stones are worth at least this percentage of what the full chance needs.
constexpr int wastefulPercent = 251;
constexpr bool isWasteful(std::int64_t points, int needed) {
  return points * 100 >= std::int64_t{needed} * wastefulPercent;
}
struct UpgradePrice {
  int yen, luong, chance;
  bool isWasteful;
};
std::optional<UpgradePrice> upgradePrice(const Item& item, const Items& stones, bool isCareful);
}  // namespace GameScr
