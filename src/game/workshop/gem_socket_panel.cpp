// Setting a gem into equipment. This needs stones; the more they are worth, the better is the chance.
#include <algorithm>

#include "base/text.h"
#include "game/shop/open_shop.h"
#include "game/shop/selling.h"
#include "game/workshop/order.h"
#include "game/workshop/painting.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "game/workshop/upgrade_rules.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/soft_keys.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/canvas_dialogs.h"
#include "world/game_tables.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
namespace r = mResources;
constexpr int priceOption = 123;

// All three parts are needed: the gem in the process cell, the equipment in the target cell and at
// least one stone.
bool canStart() { return getProcessItem() && getUpgradeTarget() && countStaged(upgradeSlots) > 0; }

const std::string* refuse(const Ref<Item>& item) {
  return item->isKind34() || item->isWearable() || isUpgradeMaterial(item) ? nullptr : &r::upgradeItemsOnly;
}

// The kind of item decides where it goes, so the player needn't choose a cell. Details are
// requested for the gem because writeNotes reads the price from its options.
void put(const Ref<Item>& item) {
  if (item->isKind34()) putIntoCell(processItem, item), askForDetails(*item);
  else if (item->isWearable()) putIntoCell(upgradeTarget, item);
  else putUpgradeMaterial(item);
  updateSoftKeys();
}

// The points of the stones in the panel, in percent of the points in weaponUpgradePoints for the gem's level.
std::int64_t stonePercent(const Item& gem) {
  const int needed = tableEntry(weaponUpgradePoints, gem.upgrade).value_or(0);
  return needed > 0 ? stonePoints(getUpgradeSlots(), false) * 100 / needed : 0;
}

// The table caps the chance for the gem's level. At 75 percent of the points and a cap of 60 the
// chance is 60, so further stones add nothing.
std::int64_t chance(const Item& gem) {
  return std::min<std::int64_t>(stonePercent(gem), tableEntry(upgradeChances, gem.upgrade).value_or(0));
}

// ---- Starting
void send() {
  // Checked again because send may run from a question that was answered later, when the cells may
  // have changed.
  if (!canStart()) return;
  Service::GetCurrent()->setGem(getProcessItem(), getUpgradeTarget(), getUpgradeSlots());
  // The equipment is the order's item and the gem has a field of its own, so that the bag slots of
  // both are awaited along with those of the stones.
  placeOrder({.item = getUpgradeTarget(), .materials = getUpgradeSlots(), .gem = getProcessItem()});
}

// Asks at most one of the two questions. The one about too many stones comes first, and its answer
// leads straight to send.
void askAboutItems() {
  if (!canStart()) return;
  if (stonePercent(*getProcessItem()) >= wastefulPercent) return GameCanvas::askFirst(r::askTooManyStones, send);
  if (!getUpgradeTarget()->isLock) return GameCanvas::askFirst(r::askUpgradeLocks, send);
  send();
}

// Starts the work. Asks first if a stack has more than one item: the request has no quantities, so the server takes
// whole stacks.
void start(const Value&) {
  if (!canStart()) return;
  // The gem's level decides the cost, not the equipment. Without an entry for that level nothing
  // happens.
  const auto cost = tableEntry(weaponUpgradeCosts, getProcessItem()->upgrade);
  if (!cost) return;
  if (!canPay(*cost)) return InfoMe::showSystemMessageStyled(r::notEnoughMoneyToUpgrade, mFont::style13);
  // Kept in a variable so that the search and the comparison with end() work on the same list.
  const auto staged = getUpgradeSlots();
  const auto stack = std::ranges::find_if(staged, [](auto& item) { return item && item->quantity > 1; });
  if (stack == staged.end()) return askAboutItems();
  // Names the first stack found and its full quantity. The remaining questions follow only when
  // this one is confirmed.
  GameCanvas::askFirst(text(r::use, ": ", goodsText(**stack, (*stack)->quantity), "?"), askAboutItems);
}

void showItemMenu(const Value& item) { showStagedMenu(item, start, canStart()); }

// ---- The panel
std::vector<ServicePanel::Block> blocks() {
  return {workItemPair(getProcessItem(), getUpgradeTarget()), stagedGrid(getUpgradeSlots(), 3)};
}

Ref<Command> key(const Ref<Item>& item) {
  if (!item) return startKey(start, canStart());
  return chooseKey(showItemMenu, item);
}

void writeNotes(Notes notes, const Ref<Item>& gem) {
  // Price and chance make sense only with both gem and equipment in place; until then the help
  // lines fill the space.
  if (!gem || !getUpgradeTarget()) {
    for (auto& line : r::gemHelp) notes.writeHint(line);
    return;
  }
  const int price = findOptionValue(*gem, priceOption).value_or(0);
  notes.writePrice(r::needsYen, price, canPay(price));
  notes.writeChance(chance(*gem));
}

void paint(mGraphics& g) {
  paintWorkshop(g);
  const auto all = blocks();
  paintPlus(g);
  writeNotes(Notes(g, notesTop(all[1])), getProcessItem());
  // The result belongs to the equipment, which is the second cell of the pair, hence one cell and
  // one gap to the right.
  paintResult(g, all[0].x + cellSize + all[0].gap, all[0].y);
}

const StagingPanel socketing{{.tag = "gem socketing",
                              .titles = titlesOf<&r::gemSocketTabs>,
                              .blocks = blocks,
                              .key = key,
                              .bagKey = [](auto& item) { return chooseKey(putFromBag<put>, item); },
                              .paint = paint,
                              .refuse = refuse}};
const PanelNumber number{47, [] { socketing.open(), setUpgradeSlots(Items(18)); }};
}  // namespace
