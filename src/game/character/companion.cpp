/*
 * Paints and handles a tab with a companion in the middle and four item cells around it. A
 * CompanionTab supplies what is particular to the tab: the list of items, the picture, the state
 * lines and the command for taking an item off. Painting and tapping both get their places from
 * slotArea(), so a change of the layout there applies to both. What is shown belongs to
 * getViewedChar(), which must not be null here, while slotOf() searches the player's own
 * character.
 */
#include "game/character/companion.h"

#include <algorithm>

#include "base/text.h"
#include "game/character/char_panel.h"
#include "game/workshop/upgrade_rules.h"
#include "panel/GameScr.h"
#include "panel/items/item_cells.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
constexpr int slots = 5, lowPanel = 200;

// Gives null for an empty slot, for -1 when no cell is selected, and for a list shorter than the
// five slots.
Ref<Item> itemIn(const CompanionTab& t, int slot) {
  const auto& items = t.items(*getViewedChar());
  return slot >= 0 && slot < items.size() ? items[slot] : nullptr;
}

// In a low panel, all cells are in one row.
bool isLow() { return getPopupHeight() < lowPanel; }
Area slotArea(int slot) {
  const int x = getPopupX() + 5, y = getPopupY() + 35;
  if (isLow()) return {x + slot * (cellSize + 2), y, cellSize, cellSize};
  if (slot == CompanionTab::companion) return {x + cellSize + 12, y + 30, 84, 75};
  // Slots 0 and 1 are left of the companion, 2 and 3 right of it; even slots are the upper ones.
  // Slot 3 is thus at x + 131, y + 70.
  return {x + (slot < 2 ? 5 : 131), y + (slot % 2 == 0 ? 35 : 70), cellSize, cellSize};
}

void paintBox(mGraphics& g) {
  if (isLow()) return;
  const int x = getPopupX() + 3, y = getPopupY() + 32, height = getPopupHeight() - 37;
  g.setColor(Paint::boxBorder);
  g.drawRect(x, y, 168, height);
}

void paintName(mGraphics& g, const CompanionTab& t, const Ref<Item>& companion) {
  if (isLow()) return;
  const int middle = getPopupX() + 90, y = getPopupY() + 37;
  const auto name = companion ? companion->template_->name : t.nameIfEmpty;
  Paint::paintShrunkToFit(g, mFont::style7, name, middle, y, 160);
  // Paints tier + 1 stars, 12 apart and centred: for tier 2 they are at middle - 12, middle and
  // middle + 12. Without a companion there are none.
  for (int k = 0; companion && k <= companion->tier; k++)
    SmallImage::drawSmallImage(g, SmallImage::star, middle - 6 * companion->tier + 12 * k, y + 18, 0,
                               mGraphics::CENTER);
}

void paintCell(mGraphics& g, const CompanionTab& t, int slot) {
  const auto place = slotArea(slot);
  const auto item = itemIn(t, slot);
  const auto owner = getViewedChar();
  const bool isCompanion = slot == CompanionTab::companion;
  g.setColor(Paint::listBackColor);
  g.fillRect(place.x, place.y, place.w, place.h);
  if (item && isCompanion) {
    t.paintPicture(g, *owner, *item, place);
  } else if (item) {
    paintItemCell(g, item, place.x, place.y);
  } else if (!isCompanion && !isLow()) {
    paintSlotName(g, t.emptyCells(*owner).at(std::size_t(slot)), place);
  }
  g.setColor(getPanelFocus() > 0 && slot == getItemSelect() ? Paint::lightColor : Paint::cellBorder);
  g.drawRect(place.x, place.y, place.w, place.h);
}
}  // namespace

void CompanionTab::paint(mGraphics& g) const {
  // A list without any slots counts as not yet received and shows the waiting state. A list of
  // empty slots is painted normally.
  if (items(*getViewedChar()).empty()) return paintPanelWait(g);
  const auto companionItem = itemIn(*this, companion);
  paintBox(g);
  paintName(g, *this, companionItem);
  for (int slot = 0; slot < slots; slot++) paintCell(g, *this, slot);
  if (!isLow()) paintState(g, *getViewedChar(), companionItem, getPopupX() + 10, getPopupY() + 147);
  paintItemInfo(g);
}

void CompanionTab::updateKeys() const {
  const auto item = getPanelFocus() > 0 ? itemIn(*this, getItemSelect()) : nullptr;
  if (!item) return setIsItemInfoOpen(false);
  // Only the player's own items can be taken off. For another player's, the details open but the
  // left key stays empty.
  if (isOwnCharShown()) instance()->left = make<Command>(mResources::putBack, takeOff, item);
  showItemInfo(item);
}

void CompanionTab::handle() const {
  // With one column, up and down move by one slot. Down stops at the last slot, up from slot 0
  // returns to the tab row, and left and right wrap around.
  moveCharCell(slots, 1);
  if (getIsItemInfoOpen()) getDetailScroll().updateKey();
  for (int slot = 0; slot < slots; slot++) {
    if (!slotArea(slot).isTapped()) continue;
    selectCharCell(slot);
    GameCanvas::clearPointer();
    return Sound::click();
  }
}

int CompanionTab::slotOf(const Ref<Item>& item) const {
  const auto& worn = items(*Char::ownChar());
  const auto place = std::ranges::find(worn, item);
  // The check of item matters: a null item would be found in the first empty slot and give that
  // slot's index.
  return item && place != worn.end() ? int(place - worn.begin()) : -1;
}

// 0 can also mean that there is no item or that it lacks the option; callers can't tell these
// cases apart.
int optionValue(const Ref<Item>& item, int option) {
  return item ? GameScr::findOptionValue(*item, option).value_or(0) : 0;
}

void paintCompanionLine(mGraphics& g, const std::string& name, const std::string& value, int x, int y) {
  mFont::style7->drawString(g, text(name, ":"), x, y, mFont::LEFT);
  mFont::style7->drawString(g, value, x + 72, y, mFont::LEFT);
}
