// Moving the upgrade of one piece of equipment to another of the same kind, with a conversion item.
#include "game/shop/open_shop.h"
#include "game/workshop/painting.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "panel/panel_state.h"
#include "panel/soft_keys.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
namespace r = mResources;
// Indices into the transform slots. The array created on opening has exactly these three cells,
// and key relies on from and to being 0 and 1.
enum Slot { from, to, material };
constexpr int firstMaterial = 269, lastMaterial = 271;

// Counting is enough, because put gives source, target and material each a fixed cell.
bool canStart() { return countStaged(transformSlots) == 3; }

const std::string* refuse(const Ref<Item>& item) {
  const int id = item->template_->templateId;
  return item->isWearable() || (id >= firstMaterial && id <= lastMaterial) ? nullptr : &r::transformItemsOnly;
}

// The upgrade level decides the role: a wearable at level 4 becomes the source, one at level 0 the
// target. A non-wearable is taken as the conversion item, since refuse turns other kinds away.
void put(const Ref<Item>& item) {
  putInto(transformSlots, !item->isWearable() ? material : item->upgrade > 0 ? from : to, item);
  updateSoftKeys();
}

// This runs after the player has confirmed, when the slots may have changed, so they are checked
// again before the three cells are dereferenced. If the wait can't start, no request goes out.
void send() {
  if (!canStart()) return;
  const auto staged = getTransformSlots();
  if (!GameCanvas::startWaitFor(awaited::Work)) return;
  Service::GetCurrent()->transformItem(staged[from]->index, staged[to]->index, staged[material]->index);
}

void start(const Value&) {
  if (canStart()) GameCanvas::askFirst(r::askTransform, send);
}

void showItemMenu(const Value& item) { showStagedMenu(item, start, canStart()); }

// ---- The panel
Ref<Item> preview() {
  // A lone target, a different type, or a target of lower template level than the source gives the
  // target unchanged. With matching types, a source of level 40 and a target of level 50 give a
  // preview with the source's upgrade.
  const auto staged = getTransformSlots();
  if (!staged[to] || !staged[from]) return staged[to];
  const auto &source = *staged[from]->template_, &target = *staged[to]->template_;
  if (source.type != target.type || target.level < source.level) return staged[to];
  return previewAtLevel(staged[to], staged[from]->upgrade);
}

std::vector<ServicePanel::Block> blocks() {
  const auto staged = getTransformSlots();
  return {workItemPair(staged[from], preview()), stagedGrid({staged[material]}, 3)};
}

Ref<Command> key(const Ref<Item>& item) {
  if (!item) return startKey(start, canStart());
  // In the pair, the item passed in can be the preview, so the menu gets the real one from the
  // slots: cell 0 is the source, cell 1 the target.
  return getPanelFocus() == 1 ? chooseKey(showItemMenu, getTransformSlots()[getItemSelect()])
                              : make<Command>(r::putBack, takeOutSelected, item);
}

void paint(mGraphics& g) {
  paintWorkshop(g);
  paintArrow(g);
  if (const auto source = getTransformSlots()[from]) paintLevel(g, source->upgrade, false);
  if (const auto target = preview()) paintLevel(g, target->upgrade, true);
  // The lines are joined into a single hint with one leading dash.
  std::string rules = "-";
  for (auto& line : r::transformRules) rules += " " + line;
  Notes(g, notesTop(blocks()[1])).writeHint(rules);
}

const StagingPanel conversion{{.tag = "conversion",
                               .titles = titlesOf<&r::transformTabs>,
                               .blocks = blocks,
                               .key = key,
                               .bagKey = [](auto& item) { return chooseKey(putFromBag<put>, item); },
                               .paint = paint,
                               .refuse = refuse}};
const PanelNumber number{33, [] { conversion.open(), setTransformSlots(Items(3)); }};
}  // namespace
