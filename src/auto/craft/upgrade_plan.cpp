/*
 * Decides what the automatic upgrade works on and what it uses up; it sends nothing and leaves the
 * bag as it is. chooseItem() takes the first wanted item, worn ones before those in the bag. For
 * an item, the settings and game tables give the points needed, stonesFor() picks stones to reach
 * them, and materialsFor() turns those into stacks with counts. The checks before a start use the
 * same choice of stones on counts taken from the bag.
 */
#include "auto/craft/upgrade_plan.h"

#include <algorithm>

#include "game/workshop/upgrade_rules.h"
#include "settings/ClientSettings.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace upgrade;
constexpr int leastItemLevel = 10, highestUpgrade = 16;
constexpr int firstExcluded = 1129, lastExcluded = 1134;  // item templates that can't be upgraded
constexpr int bodySlots = 10;
constexpr int mostBatch = 20;

const Preferences& settings() { return ClientSettings::getPreferences(); }

// The points that the stones must have for the chance that the settings ask for; 0: unknown.
int pointsNeeded(const Item& item, int level) {
  const auto kind = GameScr::upgradeKind(item);
  const auto points = kind ? GameScr::tableEntry(kind->points, level) : std::nullopt;
  const auto most = GameScr::highestChance(level);
  if (!points || !most) return 0;
  // With a highest chance of 80 and a rate of 50, the chance is 40. If 1001 points give a full
  // chance of 100, 400.4 are needed, rounded up to 401. A careful upgrade ignores the rate.
  int chance = std::clamp(*most, 0, 100);
  if (!settings().UpgradeCareful) chance = std::max(1, chance * std::clamp(settings().UpgradeRate, 1, 100) / 100);
  return int((std::int64_t{*points} * chance + kind->fullChance - 1) / kind->fullChance);
}

// An unknown stone is worth 0, and nextStones() then skips it.
int valueOf(int stone) { return GameScr::tableEntry(GameScr::stoneValues, stone).value_or(0); }

// The largest stone that is worth less than needed, and the smallest that is worth enough. -1: none.
struct Next {
  int below = -1, cover = -1;
};
// Relies on the value rising with the stone's number: the last smaller stone seen is taken as the
// largest, the first sufficient one as the smallest.
Next nextStones(const Stones& left, int need) {
  Next next;
  for (int stone = 0; stone < stoneKinds; stone++) {
    if (left.at(std::size_t(stone)) <= 0 || valueOf(stone) <= 0) continue;
    if (valueOf(stone) < need) next.below = stone;
    else if (next.cover < 0) next.cover = stone;
  }
  return next;
}

// If one side is missing, takes the other. Otherwise an exact fit wins, then the largest smaller
// stone while places remain. In the last place a smaller stone can't reach the goal, so it must be
// the larger one, if waste is allowed.
int chooseStone(const Next& next, int need, bool isLast, bool mayWaste) {  // -1: none fits
  if (next.below < 0 || next.cover < 0) return std::max(next.below, next.cover);
  if (valueOf(next.cover) == need) return next.cover;
  if (!isLast) return next.below;
  return mayWaste ? next.cover : -1;
}
}  // namespace

namespace upgrade {
bool mayWaste() { return settings().UpgradeWaste && !settings().UpgradeCareful; }

// The target is limited to 1 to 16 and to the item's own maximum: with target 16 and maximum 14,
// an item at 14 is no longer wanted.
bool isWanted(const Item& item) {
  const auto& t = *item.template_;
  if (t.type < 0 || t.type > ItemType::lastWorn || t.level < leastItemLevel) return false;
  if (t.templateId >= firstExcluded && t.templateId <= lastExcluded) return false;
  return item.upgrade < std::min(std::clamp(settings().UpgradeTarget, 1, highestUpgrade), item.maxUpgradeLevel());
}

// Listed numbers are bag slots or item templates, depending on the setting. By template, each item
// of that kind is reserved.
bool isReserved(const Ref<Item>& item) {
  if (!item || !item->template_ || !settings().AutoUpgradeEnabled) return false;
  return settings().UpgradeBagIds.contains(settings().UpgradeBagByIndex ? item->index : item->template_->templateId);
}

// Bit `slot` of UpgradeSlots selects a worn item, so 5 means slots 0 and 2. In the bag the order
// of the list decides, not that of the slots. A slot of -1 marks an item from the bag, and an
// empty choice means there is nothing to do.
Choice chooseItem() {
  const auto own = Char::ownChar();
  const auto isCandidate = [](auto& item) { return item && item->template_ && isWanted(*item); };
  for (int slot = 0; slot < std::min(bodySlots, own->body.size()); slot++)
    if ((settings().UpgradeSlots >> slot & 1) != 0 && isCandidate(own->body[slot])) return {own->body[slot], slot};
  for (int id : settings().UpgradeBagIds)
    for (int i = 0; i < own->bag.size(); i++) {
      const auto& item = own->bag[i];
      if (isCandidate(item) && id == (settings().UpgradeBagByIndex ? i : item->template_->templateId))
        return {item, -1};
    }
  return {};
}

// Templates from 0 up to stoneKinds are the stones, so the template serves as the index.
Stones stonesInBag() {
  Stones stones{};
  for (auto& item : Char::ownChar()->bag)
    if (item && item->quantity > 0 && item->template_->templateId >= 0 && item->template_->templateId < stoneKinds)
      stones.at(std::size_t(item->template_->templateId)) += item->quantity;
  return stones;
}

// Fills the places one by one, each time with the stone that suits the rest. Needing 20 with
// stones worth 16 and 4, it takes 16, then 4. No result if places or stones run out first.
std::optional<Stones> stonesFor(const Item& item, int level, const Stones& available, bool mayWaste) {
  const int points = pointsNeeded(item, level);
  if (points <= 0) return std::nullopt;
  int need = points;
  // Insurance takes up one of the places.
  const int most = Rules::upgradeStones - (insuranceKind(level) >= 0);
  Stones left = available, chosen{};
  for (int places = std::clamp(settings().UpgradeStoneLimit, 1, most); need > 0; places--) {
    const int stone = places > 0 ? chooseStone(nextStones(left, need), need, places == 1, mayWaste) : -1;
    if (stone < 0) return std::nullopt;
    left.at(std::size_t(stone))--;
    chosen.at(std::size_t(stone))++;
    need -= valueOf(stone);
  }
  // A stone was needed, so pointsNeeded() has found this entry and it can be dereferenced. `need`
  // is now zero or negative: needing 20 and choosing 32 leaves -12, and 20 + 12 gives back the 32
  // that are checked for waste.
  const int full = *GameScr::tableEntry(GameScr::upgradeKind(item)->points, level);
  if (!mayWaste && GameScr::isWasteful(std::int64_t{points} - need, full)) return std::nullopt;
  return chosen;
}

// True if the stones are worth enough together but don't fit into the places even when waste is
// allowed.
bool areStonesTooSmall(const Item& item) {
  const auto stones = stonesInBag();
  const int need = pointsNeeded(item, item.upgrade);
  std::int64_t worth = 0;
  for (int stone = 0; stone < stoneKinds; stone++)
    worth += std::int64_t{valueOf(stone)} * stones.at(std::size_t(stone));
  return need > 0 && worth >= need && !stonesFor(item, item.upgrade, stones, true);
}

// Plans several levels ahead as if each attempt succeeded. With a batch of 3, an item at 6 and
// target 8, two levels must be covered, the second from what the first leaves over.
bool hasStonesToBegin(const Item& item) {
  const int batch = settings().UpgradeBatchEnabled ? std::clamp(settings().UpgradeBatch, 1, mostBatch) : 1;
  const int levels = std::min(batch, std::min(settings().UpgradeTarget, item.maxUpgradeLevel()) - item.upgrade);
  auto available = stonesInBag();
  for (int i = 0; i < levels; i++) {
    const auto stones = stonesFor(item, item.upgrade + i, available);
    if (!stones) return false;
    for (std::size_t stone = 0; stone < stones->size(); stone++) available.at(stone) -= stones->at(stone);
  }
  return levels > 0;
}

// Levels 5 to 7 use kind 0, 9 to 11 kind 1, 13 kind 2 and 15 kind 3, each only if its bit in the
// settings is set.
int insuranceKind(int level) {
  constexpr std::array<int, 17> kinds{-1, -1, -1, -1, -1, 0, 0, 0, -1, 1, 1, 1, -1, 2, -1, 3, -1};
  const bool isInsured =
      level >= 0 && level < int(kinds.size()) && (settings().UpgradeInsuranceSteps >> level & 1) != 0;
  return isInsured ? kinds.at(std::size_t(level)) : -1;
}

std::optional<Materials> materialsFor(const Item& item) {
  auto stones = stonesFor(item, item.upgrade, stonesInBag());
  if (!stones) return std::nullopt;
  std::vector<Ref<Item>> items;
  std::vector<int> counts;
  // Spreads a count over several stacks: 10 from stacks of 6 and 9 gives counts of 6 and 4. Both
  // lists must stay in step, as counts[i] belongs to items[i].
  const auto take = [&](int itemTemplate, int count) {
    for (auto& stack : Char::ownChar()->bag) {
      if (count <= 0 || !stack || stack->quantity <= 0 || stack->template_->templateId != itemTemplate) continue;
      items.push_back(stack);
      counts.push_back(std::min(count, stack->quantity));
      count -= counts.back();
    }
    return count <= 0;
  };
  // The result needn't be checked, because the stones were chosen from this same bag. Insurance
  // wasn't part of that choice, so it is checked below.
  for (int stone = 0; stone < stoneKinds; stone++) take(stone, stones->at(std::size_t(stone)));
  const int kind = insuranceKind(item.upgrade);
  if (kind >= 0 && !take(insurances.at(std::size_t(kind)), 1)) return std::nullopt;
  return Materials{GameScr::Items(items.begin(), items.end()), Array<int>(counts.begin(), counts.end())};
}
}  // namespace upgrade
