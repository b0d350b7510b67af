// The panel in which the player hands over items to the server ("Giao đồ").
#include "game/shop/open_shop.h"
#include "game/workshop/painting.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void send(const Value&);

// Takes any kind of item as long as a slot is free. With the 18 slots set on opening, the 19th
// item is refused.
const std::string* refuse(const Ref<Item>&) {
  return countStaged(processSlots) < getProcessSlots().size() ? nullptr : &r::quantityFull;
}

void put(const Ref<Item>& item) { putInto(processSlots, item); }

Ref<Command> deliverKey() { return countStaged(processSlots) > 0 ? make<Command>(r::deliverTabs[0], send) : nullptr; }

void showMenu(const Value& item) {
  GameCanvas::showMenu({make<Command>(r::putBack, takeOutSelected, item), deliverKey()});
}

void send(const Value&) {
  // The command may run later than it was made, for example from the menu, so the slots are
  // counted again here.
  if (countStaged(processSlots) == 0) return;
  // If the wait can't be started, no request goes out and the staged items stay where they are.
  if (!GameCanvas::startWaitFor(awaited::Work)) return;
  Service::GetCurrent()->distributeToClan(getProcessSlots());
}

// A selected item gets the menu for putting it back or delivering; an empty cell gets the deliver
// key alone, once something is staged.
const StagingPanel delivery{{.tag = "delivery",
                             .titles = titlesOf<&r::deliverTabs>,
                             .blocks = [] { return std::vector{stagedGrid(getProcessSlots(), 3, true)}; },
                             .key = [](auto& item) { return item ? chooseKey(showMenu, item) : deliverKey(); },
                             .bagKey = [](auto& item) { return chooseKey(putFromBag<put>, item); },
                             .paint = paintWorkshop,
                             .refuse = refuse}};
// Each opening begins with a new list of 18 slots. Its size is also the limit that refuse checks.
const PanelNumber number{48, [] { delivery.open(), setProcessSlots(Items(18)); }};
}  // namespace
