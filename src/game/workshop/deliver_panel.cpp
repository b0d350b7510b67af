// Handing over what a task asks for.
#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/panel/actions.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/workshop/painting.h"
#include "game/workshop/staging.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "world/Item.h"

namespace {
using namespace GameScr;
namespace r = mResources;
enum Action { putIn = 400, choose = 401, takeOutStaged = 402, deliver = 403 };

void put(const Ref<Item>& item) {
  putInto(processSlots, item);
  updateItemCommands();
}

Ref<Command> deliverKey() {
  return countStaged(processSlots) > 0 ? make<Command>(r::deliverTabs[0], deliver) : nullptr;
}

void showMenu(const Value& item) {
  GameCanvas::showMenu({make<Command>(r::putBack, takeOutStaged, item), deliverKey()});
}

void send(const Value&) {
  if (countStaged(processSlots) > 0) Service::GetCurrent()->distributeToClan(getProcessSlots());
}

const Actions actions{{putIn, fromBag<put>}, {choose, showMenu}, {deliver, send}};
const ServicePanel rows{{.tag = "delivery",
                         .isOpen = getIsDeliverItemsPanel,
                         .titles = titlesOf<&r::deliverTabs>,
                         .blocks = [] { return std::vector{stagedGrid(getProcessSlots(), 3, true)}; },
                         .key = [](auto& item) { return item ? chooseKey(choose, item) : deliverKey(); },
                         .bagKey = [](auto& item) { return chooseKey(putIn, item); },
                         .paint = paintWorkshop}};
}  // namespace
