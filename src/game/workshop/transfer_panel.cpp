// Adding attributes to highly upgraded equipment, for twenty transfer crystals.
#include "game/items/item_info.h"
#include "game/panel/panel_state.h"
#include "game/workshop/process.h"
#include "game/workshop/staging.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;
constexpr int mostStacks = 20;

bool isCrystal(const Item& item) { return item.template_->templateId == ItemId::transferCrystal; }

const std::string* refuse(const Ref<Item>& item) {
  if (isCrystal(*item)) return countStaged(processSlots) < mostStacks ? nullptr : &r::quantityFull;
  return item->upgrade < Rules::transferFrom ? &r::notForTransfer : nullptr;
}

void put(const Ref<Item>& item) { isCrystal(*item) ? void(putInto(processSlots, item)) : putProcessItem(item); }

int countCrystals() {
  int count = 0;
  for (auto& stack : getProcessSlots())
    if (stack) count += stack->quantity;
  return count;
}

void start() {
  if (countCrystals() < Rules::transferCrystals) return GameCanvas::startOKDlg(r::twentyTransferCrystals);
  Service::GetCurrent()->transferEquipment(getProcessItem(), getProcessSlots());
  orderProcess();
}

const ProcessWork work{{getIsTransferPanel, put, hasItemAndMaterials, start}};
const ServicePanel rows{{.tag = "transfer",
                         .isOpen = getIsTransferPanel,
                         .titles = titlesOf<&r::transferTabs>,
                         .blocks = processBlocks,
                         .key = processKey,
                         .bagKey = processBagKey,
                         .paint = paintProcess,
                         .refuse = refuse}};
}  // namespace
