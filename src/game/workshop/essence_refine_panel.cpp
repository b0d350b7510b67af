// Refining purple crystals: nine of a kind, or three and a stone of level 11 or 12, become one better crystal.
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
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
namespace r = mResources;
enum Crystal { low = 455, middle = 456, high = 457 };
// The stone has a fixed cell, so that it stays apart from the crystals. The slots must number at
// least 13 for this index to exist.
constexpr int stoneSlot = 12;
constexpr int stone11 = 10, stone12 = 11;  // templates of the stones with these levels

int idOf(const Ref<Item>& item) { return item->template_->templateId; }

// The counts are of occupied slots, not of the quantities in them. Without a stone, lastStone
// stays 0, which is below both stone templates, so the comparisons with them fail as they should.
struct Mix {
  int lowCrystals = 0, middleCrystals = 0, stoneCount = 0;
  int lastStone = 0;  // its template
};

Mix stagedMix() {
  Mix mix;
  for (auto& item : getStoneRefineSlots()) {
    if (!item) continue;
    mix.lowCrystals += idOf(item) == low;
    mix.middleCrystals += idOf(item) == middle;
    if (isStone(item)) mix.stoneCount++, mix.lastStone = idOf(item);
  }
  return mix;
}

// Two ways lead to a better crystal: nine of a kind, or three and exactly one stone. A stone of
// template 10 goes with three low crystals; three middle ones need template 11.
bool canStart() {
  const auto mix = stagedMix();
  if (mix.lowCrystals >= 9 || mix.middleCrystals >= 9) return true;
  return mix.stoneCount == 1 &&
         ((mix.lastStone >= stone11 && mix.lowCrystals >= 3) || (mix.lastStone >= stone12 && mix.middleCrystals >= 3));
}

// ---- Into the panel
const std::string* refuseCrystal(int id) {
  // The mix doesn't include the new crystal yet. So all > 8 refuses the tenth, and with a stone in
  // the panel all > 2 refuses the fourth.
  const auto mix = stagedMix();
  const int others = id == low ? mix.middleCrystals : mix.lowCrystals, all = mix.lowCrystals + mix.middleCrystals;
  if (others > 0) return &r::sameCrystalsOnly;
  return all > 8 || (mix.stoneCount > 0 && all > 2) ? &r::tooManyCrystals : nullptr;
}

const std::string* refuse(const Ref<Item>& item) {
  const int id = idOf(item);
  // There is no better crystal than the high one, so it can't be refined.
  if (id == high) return &r::lowerCrystalsOnly;
  if (id == low || id == middle) return refuseCrystal(id);
  if (!isStone(item)) return &r::stonesAndCrystalsOnly;
  return id < stone11 ? &r::stone11OrHigher : nullptr;
}

void put(const Ref<Item>& item) {
  if (isStone(item)) putInto(refineSlots, stoneSlot, item);
  else putInto(refineSlots, item);
  // The start key depends on how many items are staged, so the keys are renewed after each one.
  updateSoftKeys();
}

// ---- Starting
std::string helpText() {
  std::string all;
  for (auto& line : r::crystalHelp) all += (all.empty() ? "" : " ") + line;
  return all;
}

// Gives the first reason that applies, or null. Three middle crystals with a stone of template 10
// pass the checks of number and end at crystalRecipe. Five low crystals without a stone pass them
// all; start then finds canStart() false and shows the help text.
const std::string* refusal(const Mix& mix) {
  const int most = std::max(mix.lowCrystals, mix.middleCrystals);
  if (mix.stoneCount > 1) return &r::oneStoneIsEnough;
  if (most > 9 || (mix.lastStone >= stone11 && most > 3)) return &r::tooManyCrystals;
  if (mix.lowCrystals + mix.middleCrystals < 3) return &r::threeCrystalsNeeded;
  if ((mix.lastStone == stone11 && mix.middleCrystals == 3) || (mix.lastStone == stone12 && mix.lowCrystals == 3))
    return &r::crystalRecipe;
  return nullptr;
}

void send() {
  if (!canStart()) return;
  // The same list goes to the request and into the order, so that what is used up later is what
  // was sent. The order has no counts, which means whole stacks.
  const auto staged = getStoneRefineSlots();
  Service::GetCurrent()->refineHighStones(staged);
  placeOrder({.item = nullptr, .materials = staged, .gem = nullptr});
}

// The specific reasons come first; the general help is for mixes that break no single rule but
// still fit no recipe.
void start(const Value&) {
  if (const auto why = refusal(stagedMix())) return GameCanvas::startOKDlg(*why);
  if (!canStart()) return GameCanvas::startOKDlg(helpText());
  send();
}

void showItemMenu(const Value& item) { showStagedMenu(item, start, true); }

// The start key appears as soon as one item is in the panel. Pressing it too early tells what is missing.
Ref<Command> key(const Ref<Item>& item) {
  return item ? chooseKey(showItemMenu, item) : startKey(start, countStaged(refineSlots) > 0);
}

// ---- The panel
void paint(mGraphics& g) {
  paintWorkshop(g);
  const auto grid = refineGrid();
  Notes(g, notesTop(grid)).writeHint(helpText());
  paintResult(g, grid.x, grid.y);
}

const StagingPanel refining{{.tag = "crystal refining",
                             .titles = titlesOf<&r::essenceRefineTabs>,
                             .blocks = [] { return std::vector{refineGrid()}; },
                             .key = key,
                             .bagKey = [](auto& item) { return chooseKey(putFromBag<put>, item); },
                             .paint = paint,
                             .refuse = refuse}};
// New slots on each opening; 24 of them include stoneSlot.
const PanelNumber number{43, [] { refining.open(), setStoneRefineSlots(Items(24)); }};
}  // namespace

bool GameScr::getIsEssenceRefinePanel() { return refining.isOpen(); }
