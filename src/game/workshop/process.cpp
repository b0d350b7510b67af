/*
 * Connects the shared soft keys with the workshop that is open. ProcessWork objects add their rows
 * to one list, openedWork() picks the row whose panel is open, and the functions here call that
 * row's put(), canStart() and start(). If no such panel is open, they do nothing or return false.
 */
#include "game/workshop/process.h"

#include "game/workshop/order.h"
#include "game/workshop/painting.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "panel/items/item_info.h"
#include "panel/soft_keys.h"
#include "ui/Command.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;

// A static inside a function is created at its first use, so it exists even if a ProcessWork in
// another source file is constructed first.
auto& allWorks() {
  static std::vector<ProcessWork::Row> all;
  return all;
}

// The pointer leads into the vector, so don't keep it while rows may still be added.
const ProcessWork::Row* openedWork() {
  for (auto& work : allWorks())
    if (work.panel.isOpen()) return &work;
  return nullptr;
}

void put(const Ref<Item>& item) {
  if (const auto work = openedWork()) work->put(item);
  updateSoftKeys();
}

void showItemMenu(const Value& item) { showStagedMenu(item, startProcess, canStartProcess()); }
}  // namespace

ProcessWork::ProcessWork(std::initializer_list<Row> rows) {
  for (auto& row : rows) allWorks().push_back(row);
}

namespace GameScr {
bool canStartProcess() {
  const auto work = openedWork();
  return work && work->canStart();
}

void startProcess() {
  const auto work = openedWork();
  // Asks again, because the staged items may have changed since the key was made.
  if (work && work->canStart()) work->start();
}

Ref<Command> processKey(const Ref<Item>& item) {
  if (!item) return startKey(startProcess, canStartProcess());
  return chooseKey(showItemMenu, item);
}

Ref<Command> processBagKey(const Ref<Item>& item) { return chooseKey(putFromBag<put>, item); }

std::vector<ServicePanel::Block> processBlocks() {
  return {workItemCell(getProcessItem()), stagedGrid(getProcessSlots(), 4, true)};
}

void paintProcess(mGraphics& g) {
  paintWorkshop(g);
  const auto cell = processBlocks()[0];
  paintResult(g, cell.x, cell.y);
}

void putProcessItem(const Ref<Item>& item) {
  putIntoCell(processItem, item);
  askForDetails(*item);
}

bool hasItemAndMaterials() { return getProcessItem() && countStaged(processSlots) > 0; }

void orderProcess() { placeOrder({.item = getProcessItem(), .materials = getProcessSlots(), .gem = nullptr}); }
}  // namespace GameScr
