/*
 * Works out what an upgrade costs and how likely it is to succeed. upgradePrice chooses the tables
 * by the kind of item, reads them at the item's present level and weighs the staged stones against
 * the points needed. Table reads go through tableEntry, so a level outside a table gives no price
 * instead of a read past its end. stagedQuantity must be set before stacks are counted.
 */
#include "game/workshop/upgrade_rules.h"

#include <algorithm>

#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace GameScr {
std::optional<int> tableEntry(const Array<int>& table, int index) {
  if (index < 0 || index >= table.size()) return std::nullopt;
  return table[index];
}

const UpgradeKind* upgradeKind(const Item& item) {
  // The kinds hold references to the tables, so values that are later replaced in place are seen
  // here.
  static const UpgradeKind armor{armorUpgradePoints, armorUpgradeCosts, 96},
      jewelry{jewelryUpgradePoints, jewelryUpgradeCosts, 95}, weapon{weaponUpgradePoints, weaponUpgradeCosts, 94};
  if (item.isArmor()) return &armor;
  if (item.isJewelry()) return &jewelry;
  return item.isWeapon() ? &weapon : nullptr;
}

std::optional<int> highestChance(int level) {
  constexpr int firstHarder = 14;  // from this level on, the chance is one percent less than in the table
  const auto chance = tableEntry(upgradeChances, level);
  // The comparison counts as 1 or 0: a table value of 40 stays 40 at level 13 and becomes 39 at
  // level 14.
  return chance ? std::optional(*chance - (level >= firstHarder)) : std::nullopt;
}

// The search doesn't stop at a match, so the last option with this id wins.
std::optional<int> findOptionValue(const Item& item, int option) {
  std::optional<int> value;
  if (item.options)
    for (auto& o : *item.options)
      if (o && o->template_ && o->template_->id == option) value = o->value;
  return value;
}

bool isStone(const Ref<Item>& item) { return item && item->template_->type == ItemType::stone; }

// A stone missing from the table adds nothing. Three stones worth 64 in one stack give 192 if
// stacks are counted, otherwise 64.
std::int64_t stonePoints(const Items& staged, bool areStacksCounted) {
  std::int64_t points = 0;
  for (auto& item : staged)
    if (isStone(item))
      points += std::int64_t{tableEntry(stoneValues, item->template_->templateId).value_or(0)} *
                (areStacksCounted ? stagedQuantity(*item) : 1);
  return points;
}

bool canPay(std::int64_t cost) {
  const auto me = Char::ownChar();
  // Widening before the addition keeps two large balances from overflowing an int.
  return std::int64_t{me->coins} + me->yen >= cost;
}

std::optional<UpgradePrice> upgradePrice(const Item& item, const Items& stones, bool isCareful) {
  const auto kind = upgradeKind(item);
  if (!kind) return std::nullopt;
  const auto cost = tableEntry(kind->costs, item.upgrade), needed = tableEntry(kind->points, item.upgrade),
             most = highestChance(item.upgrade), gold = tableEntry(carefulUpgradeGold, item.upgrade);
  if (!cost || !needed || !most || (isCareful && !gold)) return std::nullopt;
  const auto points = stonePoints(stones, true);
  // With 500 of 1000 points and a full chance of 96, the result is 48. Division rounds down, and a
  // need of 0 gives 0 instead of dividing by it.
  const auto uncappedChance = *needed > 0 ? points * kind->fullChance / *needed : 0;
  const auto chance = int(std::min<std::int64_t>(uncappedChance, *most));
  if (!isCareful) return UpgradePrice{*cost, 0, chance, isWasteful(points, *needed)};
  // The factor comes after the cap, so 48 becomes 72 and a careful upgrade can exceed
  // highestChance.
  return UpgradePrice{*cost, *gold, chance * 3 / 2, isWasteful(points, *needed)};
}
}  // namespace GameScr
