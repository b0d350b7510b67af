// Upgrading equipment with stones. The careful way also costs lượng and has a better chance.
#include <algorithm>

#include "game/shop/open_shop.h"
#include "game/workshop/order.h"
#include "game/workshop/painting.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "game/workshop/upgrade_rules.h"
#include "game/workshop/workshop_panels.h"
#include "panel/panel_state.h"
#include "panel/soft_keys.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/vetoes.h"

namespace {
using namespace GameScr;
namespace r = mResources;
// Kept per tab, so one tab can be in careful mode while another is not.
struct State {
  bool isWithGold = false;
};
constexpr int lowestLevel = 10, mostCounted = 255;  // mostCounted: the largest quantity in a request

// A missing price also blocks the start: that happens for items of no upgradable kind and for
// levels outside the tables. Money isn't checked here; start does that, so that it can tell the
// player what is lacking.
bool canStart() {
  const auto target = getUpgradeTarget();
  return target && countStaged(upgradeSlots) > 0 && !isForbidden(Act::Upgrade) &&
         upgradePrice(*target, getUpgradeSlots(), tab<State>().isWithGold).has_value();
}

// ---- Into the panel
const std::string* refuse(const Ref<Item>& item) {
  // Materials leave here, so the checks below see wearable items only.
  if (!item->isWearable()) return isUpgradeMaterial(item) ? nullptr : &r::upgradeItemsOnly;
  if (item->template_->level < lowestLevel || item->template_->type > ItemType::lastWorn)
    return &r::equipmentCannotBeUpgraded;
  // Equality counts as the maximum too, since there is no further level to reach.
  return item->upgrade >= item->maxUpgradeLevel() ? &r::equipmentAtMaximum : nullptr;
}

// The soft keys depend on canStart, whose result can change with each item put in, so they are
// refreshed afterwards.
void put(const Ref<Item>& item) {
  item->isWearable() ? putIntoCell(upgradeTarget, item) : putUpgradeMaterial(item);
  updateSoftKeys();
}

// ---- Starting
// The number to use of each material; empty: whole stacks. Counts are needed if a stack of insurances is in the panel,
// because an upgrade uses only one of them.
Array<int> countsOf(const Items& staged) {
  // A stack of stones is never spare, however large; a single insurance isn't either, since using
  // the whole stack then uses one.
  const auto isSpare = [](auto& item) { return item && !isStone(item) && item->quantity > 1; };
  if (std::ranges::none_of(staged, isSpare)) return {};
  // Counts line up with the staged cells by index, so empty cells keep their place. With 300
  // stones and 5 insurances in two cells, the counts are 255 and 1.
  Array<int> counts(staged.size());
  for (int i = 0; i < staged.size(); i++)
    if (staged[i]) counts[i] = isStone(staged[i]) ? std::min(staged[i]->quantity, mostCounted) : 1;
  return counts;
}

// Up to two questions may have been answered since start, so the conditions are checked again. The
// request and the order get the same target, materials and counts, so that the order describes
// what was sent.
void send() {
  if (!canStart()) return;
  const auto target = getUpgradeTarget();
  const auto staged = getUpgradeSlots();
  const auto counts = countsOf(staged);
  Service::GetCurrent()->upgradeItem(target, staged, tab<State>().isWithGold, counts);
  placeOrder({.item = target, .materials = staged, .gem = nullptr, .counts = counts});
}

// An item that is already locked loses nothing by this, so the question is skipped for it.
void askAboutLock() {
  const auto target = getUpgradeTarget();
  if (target && !target->isLock) return GameCanvas::askFirst(r::askUpgradeLocks, send);
  send();
}

void showWhyNot(const std::string& why) { InfoMe::showSystemMessageStyled(why, mFont::style13); }

// Checks run from hard obstacles to questions: yên, lượng, too many stones, then the lock. Each
// question passes the next step as its callback, so declining one ends the chain before send.
void start(const Value&) {
  if (!canStart()) return;
  const auto target = getUpgradeTarget();
  // Target and price can be dereferenced because canStart has just found both.
  const auto price = upgradePrice(*target, getUpgradeSlots(), tab<State>().isWithGold);
  if (!canPay(price->yen)) return showWhyNot(r::notEnoughMoneyToUpgrade);
  // The lượng balance is held in goldBars. A normal upgrade has a lượng price of 0.
  if (Char::ownChar()->goldBars < price->luong) return showWhyNot(r::notEnoughLuongToUpgrade);
  if (price->isWasteful) return GameCanvas::askFirst(r::askTooManyStones, askAboutLock);
  askAboutLock();
}

void showItemMenu(const Value& item) { showStagedMenu(item, start, canStart()); }

// ---- The panel
std::vector<ServicePanel::Block> blocks() {
  const auto target = getUpgradeTarget();
  // The second cell shows the target one level higher: an item at level 7 is previewed at 8.
  // Without a target, or at the maximum, that cell stays empty.
  const auto preview = target && !target->isMaxUpgrade() ? previewAtLevel(target, target->upgrade + 1) : nullptr;
  return {workItemPair(target, preview), stagedGrid(getUpgradeSlots(), 3, true)};
}

Ref<Command> key(const Ref<Item>& item) {
  // The preview is no item that could be taken out or used, so its cell offers the start key, just
  // as an empty cell does.
  const bool isPreview = getPanelFocus() == 1 && getItemSelect() == 1;
  if (!item || isPreview) return startKey(start, canStart());
  return chooseKey(showItemMenu, item);
}

// Without a target the first three help lines appear, and at the maximum the fourth. Otherwise the
// price is shown, or nothing if the tables have none for this level.
void writeNotes(Notes notes, const Ref<Item>& target) {
  if (!target)
    for (int i = 0; i < 3; i++) notes.writeHint(r::upgradeHelp[i]);
  else if (target->isMaxUpgrade()) notes.writeFact(r::upgradeHelp[3]);
  else if (const auto price = upgradePrice(*target, getUpgradeSlots(), tab<State>().isWithGold)) {
    notes.writePrice(r::needsYen, price->yen, canPay(price->yen));
    notes.writePrice(r::needsLuong, price->luong, Char::ownChar()->goldBars >= price->luong);
    notes.writeChance(price->chance);
  }
}

void paint(mGraphics& g) {
  paintWorkshop(g);
  paintArrow(g);
  // The blocks are laid out once and used twice: the grid's position places the notes, the pair's
  // position places the result.
  const auto all = blocks();
  const auto target = getUpgradeTarget();
  if (target) paintLevel(g, target->upgrade, false);
  if (target && !target->isMaxUpgrade()) paintLevel(g, target->upgrade + 1, true);
  writeNotes(Notes(g, notesTop(all[1])), target);
  paintResult(g, all[0].x, all[0].y);
}

const StagingPanel upgrade{{.tag = "upgrade",
                            .titles = titlesOf<&r::upgradeTabs>,
                            .blocks = blocks,
                            .key = key,
                            .bagKey = [](auto& item) { return chooseKey(putFromBag<put>, item); },
                            .paint = paint,
                            .refuse = refuse}};

// Both panel numbers share this one panel and differ only in the mode. The mode is set on each
// opening, so a careful upgrade doesn't carry over into a normal one.
void open(bool isWithGold) {
  upgrade.open();
  setUpgradeSlots(Items(18));
  setIsUpgradeWithGold(isWithGold);
}
const PanelNumber number{ShopId::upgrade, [] { open(false); }}, careful{ShopId::carefulUpgrade, [] { open(true); }};
}  // namespace

// True in either mode, as both use the same panel.
bool GameScr::getIsUpgradePanel() { return upgrade.isOpen(); }
void GameScr::setIsUpgradeWithGold(bool isWithGold) { tab<State>().isWithGold = isWithGold; }
