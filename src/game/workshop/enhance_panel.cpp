// Enhancing: equipment gets better step by step, with purple crystals.
#include "base/text.h"
#include "game/shop/open_shop.h"
#include "game/workshop/enhance_steps.h"
#include "game/workshop/painting.h"
#include "game/workshop/process.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "game/workshop/upgrade_rules.h"
#include "panel/items/item_info.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;
// The level is the index of the next step, so nine steps lead from level 0 to level 9, and an item
// at level 9 has no step left.
constexpr int highestLevel = int(enhanceSteps.size());

bool isCrystal(const Item& item) {
  const int id = item.template_->templateId;
  return id >= firstPurpleCrystal && id <= lastPurpleCrystal;
}

// Crystals pass first, as they are the material. An item whose enhancement level is unknown is
// accepted too: an empty optional compares as less than any number, so the test against
// highestLevel fails.
const std::string* refuse(const Ref<Item>& item) {
  if (isCrystal(*item)) return nullptr;
  if (!item->isWearable() && !item->isKind29To33()) return &r::itemCannotBeEnhanced;
  return findOptionValue(*item, OptionId::enhancement) >= highestLevel ? &r::fullyEnhanced : nullptr;
}

// Crystals fill the slots, and anything else takes the cell of the item to enhance. The cast to
// void gives both branches the same type.
void put(const Ref<Item>& item) { isCrystal(*item) ? void(putInto(processSlots, item)) : putProcessItem(item); }

// Null if the item can't be enhanced, or not any further, or if its details haven't arrived.
const EnhanceStep* nextStep(const Item& item) {
  // Level 4 finds the fifth step: 20 percent, 1111801 yen and 7 crystals.
  const auto level = findOptionValue(item, OptionId::enhancement);
  return level && *level >= 0 && *level < highestLevel ? &enhanceSteps[std::size_t(*level)] : nullptr;
}

void start() {
  // Needs an item in the work cell, since getProcessItem() is dereferenced unchecked. The
  // ProcessWork below pairs this function with hasItemAndMaterials.
  if (!nextStep(*getProcessItem())) return GameCanvas::startOKDlg(r::itemCannotBeEnhanced);
  Service::GetCurrent()->refineItem(getProcessItem(), getProcessSlots());
  orderProcess();
}

void writeNotes(Notes notes, const Item& item) {
  const auto level = findOptionValue(item, OptionId::enhancement);
  if (!level) return notes.write(mFont::style13, r::itemCannotBeEnhanced);
  const auto step = nextStep(item);
  const auto chance = step ? text(" ", r::success, step->chance, "%)") : "";
  notes.writeFact(text(r::refinement, ": ", *level + 1, chance));
  if (!step) return;
  // The names of the purple crystals begin at index 1 of crystalNames. Levels 0 to 2 give index 1,
  // levels 3 to 5 index 2 and levels 6 to 8 index 3; level 4, for instance, gives 456 - 455 + 1 =
  // 2.
  notes.writeFact(text(r::need, ": ", KavroUtil::groupDigits(step->yen), " ", r::yen, ", ", step->crystals, " ",
                       r::crystalNames[crystalForLevel(*level) - firstPurpleCrystal + 1]));
}

void paint(mGraphics& g) {
  paintProcess(g);
  // Until the item has options its level can't be read, so no notes are written rather than the
  // one that says it can't be enhanced.
  if (const auto item = getProcessItem(); item && item->options)
    writeNotes(Notes(g, notesTop(processBlocks()[1])), *item);
}

const StagingPanel enhancing{{.tag = "enhancing",
                              .height = 216,
                              .titles = titlesOf<&r::enhanceTabs>,
                              .blocks = processBlocks,
                              .key = processKey,
                              .bagKey = processBagKey,
                              .paint = paint,
                              .refuse = refuse}};
const ProcessWork work{{enhancing, put, hasItemAndMaterials, start}};
const PanelNumber number{44, [] { enhancing.open(), setProcessSlots(Items(24)); }};
}  // namespace
