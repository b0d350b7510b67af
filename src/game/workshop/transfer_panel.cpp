// Adding attributes to highly upgraded equipment, for twenty transfer crystals.
#include "game/shop/open_shop.h"
#include "game/workshop/process.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "panel/items/item_info.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;
// Staging stops at this many stacks, below the 24 cells that the panel gets when it opens.
constexpr int mostStacks = 20;

bool isCrystal(const Item& item) { return item.template_->templateId == ItemId::transferCrystal; }

// Null lets the item in; otherwise the result is the message to show. Crystals are limited by the
// number of staged stacks, not by quantity, while other items are checked by upgrade level alone.
const std::string* refuse(const Ref<Item>& item) {
  if (isCrystal(*item)) return countStaged(processSlots) < mostStacks ? nullptr : &r::quantityFull;
  return item->upgrade < Rules::transferFrom ? &r::notForTransfer : nullptr;
}

void put(const Ref<Item>& item) { isCrystal(*item) ? void(putInto(processSlots, item)) : putProcessItem(item); }

// Quantities are added across stacks, so 15 and 5 count as 20. The kind of item isn't checked
// here, because put sends nothing but crystals to these slots. Empty cells are null and must be
// skipped.
int countCrystals() {
  int count = 0;
  for (auto& stack : getProcessSlots())
    if (stack) count += stack->quantity;
  return count;
}

// More crystals than needed are accepted; a shortage ends in a dialog before anything is sent.
void start() {
  if (countCrystals() < Rules::transferCrystals) return GameCanvas::startOKDlg(r::twentyTransferCrystals);
  Service::GetCurrent()->transferEquipment(getProcessItem(), getProcessSlots());
  orderProcess();
}

const StagingPanel transfer{{.tag = "transfer",
                             .titles = titlesOf<&r::transferTabs>,
                             .blocks = processBlocks,
                             .key = processKey,
                             .bagKey = processBagKey,
                             .paint = paintProcess,
                             .refuse = refuse}};
const ProcessWork work{{transfer, put, hasItemAndMaterials, start}};
const PanelNumber number{45, [] { transfer.open(), setProcessSlots(Items(24)); }};
}  // namespace
