/*
 * Keeps the item whose details are shown, requests details that haven't been loaded, and paints
 * the box. showItemInfo() stores the item and opens the box; paintItemInfo() then reads it through
 * getShownItem() at each paint, so details that arrive later appear without another call.
 */
#include "panel/items/item_info.h"

#include <algorithm>

#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/items/item_lines.h"
#include "panel/panel_state.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/area.h"
#include "ui/scroll_bar.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
constexpr int besideWidth = 150, besideHeight = 138;
constexpr int askAgainMs = 3000;

struct State {
  Ref<Item> item;
};

// ---- Position of the box
Area boxArea() {
  // The box takes the width to the right of the grid. In a popup narrower than 239 it would be
  // under 60 wide, and paintItemInfo() then paints nothing.
  return {getPopupX() + 175, getPopupY() + 33, getPopupWidth() - 179, std::min(besideHeight, getPopupHeight() - 52)};
}

void paintBox(mGraphics& g, const Area& box) {
  g.setColor(0);
  g.fillRect(box.x - 2, box.y - 2, box.w + 5, box.h + 5);
  g.setColor(Paint::boxBorder);
  g.drawRect(box.x - 1, box.y - 1, box.w + 2, box.h + 2);
  g.setColor(Paint::darkColor);  // dark enough for red and grey text
  g.fillRect(box.x, box.y, box.w, box.h);
}
}  // namespace

namespace GameScr {
void askForDetails(Item& item) {
  const auto now = mSystem::currentTimeMillis();
  if (item.detailsLoaded || item.expires != 0 || now - item.detailsRequestTime < askAgainMs) return;
  item.detailsRequestTime = now;
  // The first open panel whose requestDetails returns true has taken over the request. Otherwise
  // it depends on the item's origin.
  for (auto panel : Panel::opened())
    if (panel->row.requestDetails && panel->row.requestDetails(item)) return;
  if (item.uiKind == Item::STALL) return Service::GetCurrent()->requestStallEntry(item.itemId);
  Service::GetCurrent()->requestItemInfo(item.uiKind, item.index);
}

void showItemInfo(const Ref<Item>& item) {
  if (!item) return;
  // Compare before the new item is stored. Showing the same item again keeps the scroll position,
  // unless the box was closed in between.
  if (getShownItem() != item) getDetailScroll().clear();
  tab<State>().item = item;
  setIsItemInfoOpen(true);
  askForDetails(*item);
}

Ref<Item> getShownItem() { return getIsItemInfoOpen() ? tab<State>().item : nullptr; }

void paintItemInfo(mGraphics& g, const std::string& note, MoreLines more) { paintItemInfo(g, boxArea(), note, more); }

// The box is below the cell and to its right, or on the other side where the screen has no room.
Area infoBoxBeside(const Area& cell) {
  // On a screen 320 wide, lastX is 168: a cell that ends at 200 gets its box on the left.
  // std::clamp needs lastX and lastY to be at least 2.
  const int lastX = GameCanvas::width - besideWidth - 2, lastY = GameCanvas::height - besideHeight - 2;
  const int right = cell.x + cell.w, below = cell.y + cell.h;
  const int x = right > lastX ? cell.x - besideWidth : right, y = below > lastY ? cell.y - besideHeight : below;
  return {std::clamp(x, 2, lastX), std::clamp(y, 2, lastY), besideWidth, besideHeight};
}

void paintItemInfo(mGraphics& g, const Area& box, const std::string& note, MoreLines more) {
  const auto item = getShownItem();
  if (box.w < 60) return;  // there is no room for the box
  paintBox(g, box);
  if (!item) {
    const Area middle{box.x, box.y + box.h / 2 - 17, box.w, 0};
    return panel::paintHint(g, middle, note.empty() ? mResources::selectItemForInfo : note);
  }
  auto& scroll = getDetailScroll();
  scroll.setClipRect(g, box.x, box.y + 2, box.w, box.h - 2);
  if (item->customImage) g.drawImage(item->customImage, box.x + box.w / 2, box.y + box.h - 7, mGraphics::BOTTOM_CENTER);
  ItemLines lines(g, box);
  lines.write(mFont::style13, note);
  lines.write(*item);
  if (more) more(lines, *item);
  // The number of lines is known only after they have been written, so the scroll range is set
  // here. The extra line leaves room at the end.
  scroll.setStyle(lines.count() + 1, ItemLines::height, box.x, box.y + 2, box.w, box.h - 4);
  GameCanvas::resetTranslateClip(g);
  paintScrollMark(g, scroll);
}
}  // namespace GameScr
