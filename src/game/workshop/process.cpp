#include "game/workshop/process.h"

#include "game/panel/actions.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/workshop/order.h"
#include "game/workshop/painting.h"
#include "game/workshop/staging.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "world/Item.h"

namespace {
using namespace GameScr;
enum Action {
  putIn = 11106,
  chooseItem = 11103,
  chooseMaterial = 1604,
  takeItem = 11035,
  takeMaterial = 1605,
  startFromMenu = 111031
};

auto& table() {
  static std::vector<ProcessWork::Row> all;
  return all;
}

const ProcessWork::Row* openedWork() {
  for (auto& work : table())
    if (work.isOpen()) return &work;
  return nullptr;
}

void start(const Value&) {
  const auto work = openedWork();
  if (work && work->canStart()) work->start();
}

void put(const Ref<Item>& item) {
  if (const auto work = openedWork()) work->put(item);
  updateItemCommands();
}

const Actions actions{
    {putIn, fromBag<put>},  // the others: of transfer, gem refining, cutting and removal
    {1606, fromBag<put>},
    {222, fromBag<put>},
    {405, fromBag<put>},
    {chooseItem, [](auto& item) { showStagedMenu(item, takeItem, startFromMenu, canStartProcess()); }},
    {chooseMaterial, [](auto& item) { showStagedMenu(item, takeMaterial, startProcess, canStartProcess()); }},
    {startFromMenu, start},
    {startProcess, start}};
}  // namespace

ProcessWork::ProcessWork(std::initializer_list<Row> rows) { table().insert(table().end(), rows); }

namespace GameScr {
bool canStartProcess() {
  const auto work = openedWork();
  return work && work->canStart();
}

Ref<Command> processKey(const Ref<Item>& item) {
  if (!item) return startKey(startProcess, canStartProcess());
  return chooseKey(getPanelFocus() == 1 ? chooseItem : chooseMaterial, item);
}

Ref<Command> processBagKey(const Ref<Item>& item) { return chooseKey(putIn, item); }

std::vector<ServicePanel::Block> processBlocks() {
  return {mainCell(getProcessItem()), stagedGrid(getProcessSlots(), 4, true)};
}

void paintProcess(mGraphics& g) {
  paintWorkshop(g);
  const auto cell = processBlocks()[0];
  paintResult(g, cell.x, cell.y);
}

void orderProcess() { placeOrder({.item = getProcessItem(), .materials = getProcessSlots(), .gem = nullptr}); }
}  // namespace GameScr
