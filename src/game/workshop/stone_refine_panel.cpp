// Refining stones: several become one of a higher level. The player pays in xu or in yên. The new stone is
// locked if the player paid in yên or used a locked stone.
#include "base/text.h"
#include "game/shop/open_shop.h"
#include "game/workshop/order.h"
#include "game/workshop/painting.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "game/workshop/upgrade_rules.h"
#include "game/workshop/workshop_panels.h"
#include "panel/soft_keys.h"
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
// open() sets this for the panel of the current tab.
struct State {
  bool isXuOnly = false;  // false: the player pays in yên
};
// Compared with templateId, so 10 is the last stone that can still be refined.
constexpr int highestStone = 11;

bool canStart() { return countStaged(refineSlots) >= 2; }

// The check for a stone comes first, because the second one reads templateId as the rank of a
// stone.
const std::string* refuse(const Ref<Item>& item) {
  if (!isStone(item)) return &r::stonesOnlyToRefine;
  return item->template_->templateId >= highestStone ? &r::stoneAtMaximum : nullptr;
}

void put(const Ref<Item>& item) {
  putInto(refineSlots, item);
  updateSoftKeys();
}

// ---- The result
struct Outcome {
  // `stone` is an index into stoneValues, and the notes show it plus one. `cost` is in xu or yên,
  // depending on isXuOnly.
  int stone, cost;
  std::int64_t chance;
};

// The result is the stone after `below`. With the values 1, 4, 16 and 64, three stones of 4 make
// 12 points: `below` is 1, the result is stone 2 and the chance is 12 * 100 / 16 = 75. Four of
// them make 16, which still aims at stone 2, now with 100, because the comparison is strict.
std::optional<Outcome> outcome() {
  const auto points = stonePoints(getStoneRefineSlots(), false);
  int below = 0;  // the best stone that is worth less than all staged ones together
  for (int i = 0; i < stoneValues.size(); i++)
    if (stoneValues[i] < points) below = i;
  // The limit keeps the index inside the table: with four values the result is at most stone 3.
  const int stone = std::min(below, stoneValues.size() - 2) + 1;
  const auto cost = tableEntry(stoneRefineCosts, stone), value = tableEntry(stoneValues, stone);
  if (!cost || !value) return std::nullopt;
  // Multiplies first, since 12 / 16 alone would be rounded down to 0. A value of 0 gives no chance
  // instead of a division by zero.
  return Outcome{stone, *cost, *value > 0 ? points * 100 / *value : 0};
}

bool canPayFor(const Outcome& result) {
  return tab<State>().isXuOnly ? Char::ownChar()->coins >= result.cost : canPay(result.cost);
}

// Empty cells are skipped, so false can also mean that nothing is staged.
bool hasStone(bool isLocked) {
  const auto staged = getStoneRefineSlots();
  return std::ranges::any_of(staged, [&](auto& item) { return item && item->isLock == isLocked; });
}

// `request` selects the currency; the rest is the same for both.
void send(void (Service::*request)(const Items&)) {
  // Checked again, because stones may have been taken out while the question was open.
  if (!canStart()) return;
  // The request and the order use the same list, so what is used up later is what was sent.
  const auto stones = getStoneRefineSlots();
  ((*Service::GetCurrent()).*request)(stones);
  // There is no main item: all the stones are materials.
  placeOrder({.item = nullptr, .materials = stones, .gem = nullptr});
}
void refineForXu() { send(&Service::refineStonesXu); }
void refineForYen() { send(&Service::refineStonesYen); }

void start(const Value&) {
  if (!canStart()) return GameCanvas::startOKDlg(r::twoStonesNeeded);
  const auto result = outcome();
  // Without a table entry for the next stone, nothing is sent.
  if (!result) return;
  if (!canPayFor(*result)) return GameCanvas::startOKDlg(r::notEnoughXuToRefine);
  const bool isXu = tab<State>().isXuOnly;
  // Asks if the lock of a stone would change. With xu, one locked stone locks the result, so it
  // looks for a locked one; with yên the result is always locked, so it looks for an unlocked one.
  if (hasStone(isXu)) return GameCanvas::askFirst(r::askRefineLocks, isXu ? refineForXu : refineForYen);
  isXu ? refineForXu() : refineForYen();
}

// Always offers the start; start() itself tells the player if stones are missing.
void showItemMenu(const Value& item) { showStagedMenu(item, start, true); }

// The start key appears as soon as one stone is in the panel. Pressing it too early tells that two are needed.
Ref<Command> key(const Ref<Item>& item) {
  return item ? chooseKey(showItemMenu, item) : startKey(start, countStaged(refineSlots) > 0);
}

// ---- The panel
void writeNotes(Notes notes) {
  const int staged = countStaged(refineSlots);
  const bool isXu = tab<State>().isXuOnly;
  if (staged == 0)
    for (int i = isXu; i < 3; i++) notes.writeHint(r::stoneRefineHelp[i]);
  const auto result = staged >= 2 ? outcome() : std::nullopt;
  if (!result) return;
  // Stone 2 is shown as level 3. The word for locked follows if the player pays in yên or has
  // staged a locked stone.
  notes.writeFact(text(r::refinesToStoneLevel, " ", result->stone + 1, " ", !isXu || hasStone(true) ? r::lock : ""));
  notes.writePrice(isXu ? r::needsXu : r::needsYen, result->cost, canPayFor(*result));
  notes.writeChance(result->chance);
}

void paint(mGraphics& g) {
  paintWorkshop(g);
  const auto grid = refineGrid();
  writeNotes(Notes(g, notesTop(grid)));
  paintResult(g, grid.x, grid.y);
}

const StagingPanel refining{{.tag = "stone refining",
                             .titles = titlesOf<&r::stoneRefineTabs>,
                             .blocks = [] { return std::vector{refineGrid()}; },
                             .key = key,
                             .bagKey = [](auto& item) { return chooseKey(putFromBag<put>, item); },
                             .paint = paint,
                             .refuse = refuse,
                             .hint = &r::selectTwoStones}};

// Both panel numbers open the same panel, and only isXuOnly tells them apart.
void open(bool isXuOnly) {
  refining.open();
  setStoneRefineSlots(Items(24));
  tab<State>().isXuOnly = isXuOnly;
}
const PanelNumber forXu{11, [] { open(true); }}, forYen{12, [] { open(false); }};
}  // namespace

bool GameScr::getIsStoneRefinePanel() { return refining.isOpen(); }
