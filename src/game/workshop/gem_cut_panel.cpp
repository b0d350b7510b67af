// Cutting a gem, which lowers its harmful stats, and taking the gems out of equipment.
#include "base/text.h"
#include "game/character/bag_commands.h"
#include "game/shop/open_shop.h"
#include "game/workshop/gems.h"
#include "game/workshop/order.h"
#include "game/workshop/painting.h"
#include "game/workshop/process.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "game/workshop/upgrade_rules.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/bilingual.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/Paint.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
namespace r = mResources;
// Both panels of this file share the functions below, which ask whether this one is open to learn
// which work is meant. If it is closed, they act for the removal of gems. It is declared ahead
// because its own definition needs those functions.
extern const StagingPanel cutting;
constexpr int highestLevel = 10;
constexpr int noteWidth = 160;

// Cutting costs 5000 times the cube of the gem's level: 135000 at level 3 and 5000000 at level 10.
// A level outside 0 to 10 has no price, so the work can't start. Removal takes its price from an
// option of the equipment and falls back to 0 if the option is absent.
std::optional<int> priceOf(const Item& item) {
  if (!cutting.isOpen()) return findOptionValue(item, gemRemovalOption).value_or(0);
  const int level = item.upgrade;
  if (level < 0 || level > highestLevel) return std::nullopt;
  return 5000 * level * level * level;
}

// Cutting is paid in coins (xu), while removal goes through canPay and is shown in yen.
bool canAfford(int price) { return cutting.isOpen() ? Char::ownChar()->coins >= price : canPay(price); }

bool canStart() {
  const auto item = getProcessItem();
  const auto price = item ? priceOf(*item) : std::nullopt;
  // This asks whether there is a price, not whether it is above zero: an optional that holds 0
  // counts as true.
  return price && canAfford(*price);
}

const std::string* refuse(const Ref<Item>& item) {
  if (cutting.isOpen()) return item->isKind34() ? nullptr : &r::gemsOnly;
  return item->isWearable() ? nullptr : &r::equipmentOnly;
}

void start() {
  const auto item = getProcessItem();
  cutting.isOpen() ? Service::GetCurrent()->cutGem(item) : Service::GetCurrent()->removeGems(item);
  orderProcess();
}

// The price for taking gems out is part of the item's details, which may not have arrived yet.
std::string priceText(const Item& item) {
  if (!cutting.isOpen() && !item.detailsLoaded) return bilingual("chưa rõ giá", "price not known yet");
  // Dereferences the price, so call this only for an item for which priceOf gives one. The caller
  // in paint has checked that.
  return text(KavroUtil::groupDigits(*priceOf(item)), " ", cutting.isOpen() ? r::xu : r::yen);
}

std::vector<ServicePanel::Block> blocks() {
  auto cell = workItemCell(getProcessItem());
  cell.y = cellSize + 14;
  return {cell};
}

void paint(mGraphics& g) {
  paintWorkshop(g);
  const auto cell = blocks()[0];
  // The cell's position is relative to the popup, so the popup's corner is added before drawing
  // text around it.
  const int middle = getPopupX() + cell.x + cellSize / 2;
  int y = getPopupY() + cell.y + cellSize + 10;
  // Wraps a text at noteWidth and moves y down by one line for each part. The texts thus follow
  // each other whatever their length, and the explanation moves up when no price is shown.
  const auto write = [&](const Ref<mFont>& font, const std::string& line) {
    for (auto& part : font->splitToArray(line, noteWidth)) {
      font->drawString(g, part, middle, y, mFont::CENTER);
      y += Paint::lineHeight;
    }
  };
  const bool isCutting = cutting.isOpen();
  const auto item = getProcessItem();
  if (const auto price = item ? priceOf(*item) : std::nullopt) {
    write(mFont::style10, isCutting ? r::priceXu : r::priceYen);
    write(canAfford(*price) ? mFont::style11 : mFont::style13, priceText(*item));
    y += Paint::lineHeight / 2;
  }
  write(mFont::style10, isCutting ? r::gemCutExplained : r::gemRemoveExplained);
  paintResult(g, cell.x, cell.y);
}

// The process key appears if a bag item is selected or the work cell is filled. With neither, the
// key sorts the bag.
Ref<Command> removalBagKey(const Ref<Item>& item) {
  return item || getProcessItem() ? processBagKey(item) : make<Command>(r::sort, sortBag);
}

const StagingPanel cutting{{.tag = "gem cutting",
                            .titles = titlesOf<&r::gemCutTabs>,
                            .blocks = blocks,
                            .key = processKey,
                            .bagKey = processBagKey,
                            .paint = paint,
                            .refuse = refuse}};
const StagingPanel removal{{.tag = "gem removal",
                            .titles = titlesOf<&r::gemRemoveTabs>,
                            .blocks = blocks,
                            .key = processKey,
                            .bagKey = removalBagKey,
                            .paint = paint,
                            .refuse = refuse}};
// The same functions serve both panels, since each tells the two works apart through
// cutting.isOpen().
const ProcessWork works{{cutting, putProcessItem, canStart, start}, {removal, putProcessItem, canStart, start}};
// Opening sets up no slots, as both works take a single item and no materials.
const PanelNumber cuttingNumber{49, [] { cutting.open(); }}, removalNumber{50, [] { removal.open(); }};
}  // namespace
