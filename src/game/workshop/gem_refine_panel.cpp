// Raising the level of a gem by feeding it other gems.
#include <algorithm>

#include "base/math.h"
#include "base/text.h"
#include "game/shop/open_shop.h"
#include "game/workshop/gems.h"
#include "game/workshop/painting.h"
#include "game/workshop/process.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/staging_panel.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/items/Item.h"
#include "world/vetoes.h"

namespace {
using namespace GameScr;
namespace r = mResources;
constexpr int barWidth = 60, barHeight = 5;

// The maximum matters only for the first gem, the one to be raised. Once it is in place, gems of
// the highest level may be fed to it.
const std::string* refuse(const Ref<Item>& item) {
  if (!item->isKind34()) return &r::gemsOnly;
  return !getProcessItem() && item->upgrade >= highestGemLevel ? &r::gemAtMaximum : nullptr;
}

// The first gem becomes the one that gains points, and those after it go into the slots as food.
void put(const Ref<Item>& item) { getProcessItem() ? void(putInto(processSlots, item)) : putProcessItem(item); }

void start() {
  // While the act is forbidden nothing is sent, and the staged gems stay for another try.
  if (isForbidden(Act::RefineGem)) return InfoMe::showSystemMessage(r::pleaseWait);
  Service::GetCurrent()->feedGem(getProcessItem(), getProcessSlots());
  orderProcess();
}

// Shows the points the gem has in light green, and those the staged gems would add in darker
// green. A level 1 gem with 50 points and two level 2 gems as food gives 50 + 2 * 20 of 200, so
// the text reads "90/200".
void paintExpBar(mGraphics& g, const Item& gem, int x, int y) {
  const int needed = gemLevel(gem).pointsToNext, has = gemPoints(gem);
  int fed = 0;
  for (auto& other : getProcessSlots())
    if (other) fed += gemLevel(*other).pointsWhenFed;
  // Both parts together never exceed the bar: the second gets at most the width that the first
  // leaves. If filled is 40, coming is at most 20.
  const int filled = std::clamp(scaled(has, needed, barWidth), 0, barWidth),
            coming = std::min(scaled(fed, needed, barWidth), barWidth - filled);
  const auto fill = [&](int color, int from, int width) {
    g.setColor(color);
    g.fillRect(x + from, y, width, barHeight);
  };
  // The black ground spans the whole bar and must be drawn first, or it would cover the green
  // parts.
  fill(0, 0, barWidth);
  fill(0x00FF00, 0, filled);
  fill(0x069226, filled, coming);
  // Unlike the bar, the numbers aren't capped, so the player sees when more is staged than the
  // next level needs, as in "260/200".
  mFont::style11->drawString(g, text(has + fed, "/", needed), x + barWidth / 2, y - 15, mFont::CENTER);
}

void paint(mGraphics& g) {
  paintProcess(g);
  const auto cell = processBlocks()[0];
  if (const auto gem = getProcessItem(); gem && gem->detailsLoaded)  // the details include the gem's points
    paintExpBar(g, *gem, getPopupX() + cell.x + cellSize + 7, getPopupY() + cell.y + cellSize - 8);
}

const StagingPanel refining{{.tag = "gem refining",
                             .titles = titlesOf<&r::gemRefineTabs>,
                             .blocks = processBlocks,
                             .key = processKey,
                             .bagKey = processBagKey,
                             .paint = paint,
                             .refuse = refuse}};
// Refers to the panel above and hands over its three functions; start relies on
// hasItemAndMaterials, as it checks neither the gem nor the slots itself.
const ProcessWork work{{refining, put, hasItemAndMaterials, start}};
const PanelNumber number{46, [] { refining.open(), setProcessSlots(Items(24)); }};
}  // namespace
