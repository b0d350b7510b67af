// Splitting upgraded equipment: the player gets back stones worth half of what the upgrades need for the full
// chance. The grid shows these stones.
#include "game/shop/open_shop.h"
#include "game/workshop/order.h"
#include "game/workshop/process.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "game/workshop/upgrade_rules.h"
#include "game/workshop/workshop_panels.h"
#include "panel/panel_state.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void send();

// Adds the points of the levels below the item's own and halves the sum, rounding down. If levels
// 0 to 2 need 10, 20 and 45 points, an item at +3 gives 75 / 2 = 37. Equipment without an upgrade
// kind gives 0, and so does a level without a table entry.
std::int64_t refundedPoints(const Item& item) {
  const auto kind = upgradeKind(item);
  std::int64_t points = 0;
  for (int level = 0; kind && level < item.upgrade; level++) points += tableEntry(kind->points, level).value_or(0);
  return points / 2;
}

// Makes a new object for display only; it isn't taken from the bag. It is locked if the equipment
// is.
Ref<Item> stoneFrom(const Item& source, int id) {
  auto stone = make<Item>();
  stone->uiKind = Item::BAG;
  stone->template_ = ItemTemplates::getTemplate(id);
  stone->isLock = source.isLock;
  stone->expires = -1;
  stone->quantity = 1;
  return stone;
}

// Shows the stones that the player will get, the largest first. False: they don't fit into the grid.
bool showStones(const Item& source) {
  // Filled apart from processSlots and stored only at the end, so a result that doesn't fit leaves
  // the slots unchanged.
  Items stones(processSlots.get().size());
  auto points = refundedPoints(source);
  int count = 0;
  // Takes the largest stone as often as it fits, then the next smaller one. With the values 1, 4
  // and 16, 37 points give 16, 16, 4 and 1. Points less than the smallest value are lost.
  for (int id = stoneValues.size() - 1; id >= 0; id--)
    for (; stoneValues[id] > 0 && points >= stoneValues[id]; points -= stoneValues[id]) {
      if (count == stones.size()) return false;
      stones[count++] = stoneFrom(source, id);
    }
  processSlots.set(stones);
  return true;
}

// Null means that the item is accepted; otherwise this is the message for the player.
const std::string* refuse(const Ref<Item>& item) {
  return item->isWearable() && item->upgrade > 0 ? nullptr : &r::upgradedOnlyToSplit;
}

void put(const Ref<Item>& item) {
  putIntoCell(processItem, item);
  // Clears the stones of the previous equipment, because showStones() doesn't touch the slots if
  // it fails.
  processSlots.set(Items(processSlots.get().size()));
  if (!showStones(*item)) GameCanvas::startOKDlg(r::itemCannotBeEnhanced);
}

bool canStart() { return getProcessItem() && getProcessItem()->upgrade > 0; }

// If the client counts 5 free slots, only 4 are free on the server, so five stones are refused.
void start() {
  // On the server, the item in the panel is still in the bag, so its slot isn't free.
  if (Char::countFreeBagSlots() - 1 < countStaged(processSlots)) return GameCanvas::startOKDlg(r::bagFull);
  GameCanvas::askFirst(r::askSplit, send);
}

void send() {
  // The item may have been taken out while the question was open.
  if (!canStart()) return;
  Service::GetCurrent()->splitItem(getProcessItem());
  // The stones in the grid are only a display, so they must not be listed as materials to use up.
  placeOrder({.item = getProcessItem(), .materials = {}, .gem = nullptr});
}

Ref<Command> key(const Ref<Item>& item) {
  return getPanelFocus() == 1 ? processKey(item) : startKey(startProcess, canStart());
}
const StagingPanel splitting{{.tag = "splitting",
                              .titles = titlesOf<&r::splitStoneTabs>,
                              .blocks = processBlocks,
                              .key = key,
                              .bagKey = processBagKey,
                              .paint = paintProcess,
                              .refuse = refuse,
                              .hint = &r::selectEquipmentToSplit}};
const ProcessWork work{{splitting, put, canStart, start}};
// Sets the number of cells; put() and showStones() keep the size they find here.
const PanelNumber number{13, [] { splitting.open(), setProcessSlots(Items(24)); }};
}  // namespace

bool GameScr::getIsSplitStonePanel() { return splitting.isOpen(); }
