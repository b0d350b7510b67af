// Keys and taps of the open shop, and what its soft keys do with the selected cell.
#include <algorithm>
#include <cstdlib>

#include "app/GameCanvas.h"
#include "game/GameScr.h"
#include "game/actions.h"
#include "game/area.h"
#include "game/item_info.h"
#include "game/panel_frame.h"
#include "game/panel_input.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "game/shop/shop.h"
#include "platform/Sound.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "ui/Scroll.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"
#include "world/Item.h"

namespace {
using namespace GameScr;
// Only viewAction is bound to a function here; the other numbers are just put into the commands.
constexpr int buyAction = 11092, viewAction = 11093, sortAction = 110221, sellOneAction = 11073, sellAction = 11072;
constexpr int arrowRange = 80;     // of the title's arrows, from its middle
constexpr int narrowScreen = 320;  // below it the details cover the goods, and are shown when they are asked for

void click() { Sound::playSound(1, 0.5f); }

// ---- Keys
bool moveAlongTitle() {
  // The tests form one chain, so at most one direction is taken in a call.
  if (keys::takeDown()) selectShopCell(0);
  else if (keys::takeLeft()) showShopSide(getPanelTab() - 1);
  else if (keys::takeRight()) showShopSide(getPanelTab() + 1);
  else return false;
  return true;
}

// Left and right wrap around at the ends, and down stays put when there is no cell below. Up may
// give a negative number, which means that the selection leaves the grid for the title: with 6
// columns, up from cell 3 gives -3.
bool moveInGrid() {
  const int count = countShopCells(), columns = getGridColumns(), cell = getItemSelect();
  int next = cell;
  if (keys::takeLeft()) next = cell > 0 ? cell - 1 : count - 1;
  else if (keys::takeRight()) next = cell + 1 < count ? cell + 1 : 0;
  else if (keys::takeDown()) next = cell + columns < count ? cell + columns : cell;
  else if (keys::takeUp()) next = cell - columns;
  else return false;
  // A negative target still selects cell 0. The focus is set after that, so that 0 is the value
  // that remains.
  selectShopCell(std::max(next, 0));
  if (next < 0) setPanelFocus(0);
  // Scrolls by whole rows: with 6 columns, cell 13 is in row 2, so the target is twice itemSize.
  // The selection is read again because next may be negative.
  getPanelScroll().moveTo(getItemSelect() / columns * getPanelScroll().itemSize);
  return true;
}

// ---- Taps
int tappedSide() {
  // fromMiddle is negative left of the popup's middle and positive right of it.
  const int side = getPanelTab(), fromMiddle = GameCanvas::px() - getPopupX() - getPopupWidth() / 2;
  if (getIsStorePanel()) {
    const int tapped = tappedPanelTab(openedShop()->titles->size());
    // A tap that hits no tab returns the current side, which tapOtherSide takes as nothing to do.
    return tapped < 0 ? side : tapped;
  }
  // Other shops have two arrows around the title instead of tabs. With the middle at x 200, a tap
  // at 150 goes one side back, one at 250 goes one side on, and one at 290 is too far out and
  // changes nothing.
  if (std::abs(fromMiddle) > arrowRange) return side;
  return fromMiddle < 0 ? side - 1 : side + 1;
}

void tapNeighbour() {  // another shop of the group
  const int shop = tappedPanelTab(countShopsInGroup(shopSubTabGroup()));
  // A negative number means that the tap hit no tab. The shown shop isn't opened again.
  if (shop < 0 || shop == shopSubTab()) return;
  openShopGroup(shopSubTabGroup(), shop);
  click();
}

void tapOtherSide() {
  const int side = tappedSide();
  if (side == getPanelTab()) return;
  showShopSide(side);
  click();
}

bool tapTitle() {
  if (!titleStrip().isTapped()) return false;
  // In a group the title strip holds a tab for each shop, so a tap there changes the shop and not
  // the side.
  shopSubTabGroup() > 0 ? tapNeighbour() : tapOtherSide();
  // The tap is used up even if it changed nothing, so that nothing handled later takes it for its
  // own.
  GameCanvas::clearPointer();
  return true;
}

void tapGrid() {
  const auto touch = getPanelScroll().updateKey();
  if (!touch.isDowning && !touch.isFinish) return;
  if (touch.selected < 0 || touch.selected >= countShopCells()) return;
  // This runs while the finger is down and again when it lifts. Without the test the same cell
  // would be selected and click each time. With the focus on the title, the cell can still be
  // tapped to get back to it.
  if (touch.selected == getItemSelect() && getPanelFocus() > 0) return;
  selectShopCell(touch.selected);
  click();
}

bool isOpen() { return openedShop() != nullptr; }
// Leaves the input alone while a menu or dialog is up. Otherwise it reports the input as handled,
// even if no key or tap came.
bool handle() {
  if (GameCanvas::getMenu()->isShowing || GameCanvas::getCurrentDialog()) return false;
  if (tapTitle()) return true;
  // Focus 0 is the title; with another focus the direction keys belong to the grid.
  getPanelFocus() == 0 ? moveAlongTitle() : moveInGrid();
  if (getIsItemInfoOpen()) getDetailScroll().updateKey();
  tapGrid();
  return true;
}
const PanelInput rows{{PanelInput::Last, "shop", isOpen, handle}};

// ---- Soft keys
void toggleInfo(const Value& item) {
  // The same key shows the details and hides them again. updateItemCommands offers it on narrow
  // screens only.
  getIsItemInfoOpen() ? setIsItemInfoOpen(false) : showItemInfo(item.object<Item>());
}
const Actions actions{{viewAction, toggleInfo}};

// An empty cell among the goods has no key, but an empty cell of the bag offers sorting. A stack
// and a single item get different sell actions.
Ref<Command> keyFor(const Ref<Item>& item) {
  if (!isBagSide()) return item ? make<Command>(mResources::buy, buyAction, item) : nullptr;
  if (!item) return make<Command>(mResources::sort, sortAction);
  return make<Command>(mResources::sell, item->quantity > 1 ? sellAction : sellOneAction, item);
}
}  // namespace

namespace GameScr {
void updateItemCommands() {
  if (!openedShop()) return;  // the keys are somebody else's
  const auto screen = instance();
  // Cleared before the early return, so that no key keeps acting on an item that was selected
  // before.
  screen->left = screen->center = nullptr;
  if (getItemSelect() < 0) return;
  // With the focus on the title there is no item, so the bag side then offers sorting and the
  // details close.
  const auto item = getPanelFocus() > 0 ? selectedGoods() : nullptr;
  screen->left = keyFor(item);
  // A wide screen shows the details at once and needs no view key, so the center key stays empty
  // there.
  if (!item) setIsItemInfoOpen(false);
  else if (GameCanvas::width >= narrowScreen) showItemInfo(item);
  else screen->center = make<Command>(mResources::view, viewAction, item);
}

// What lies in the selected cell may have changed.
void updateKeyShopPanels() { updateItemCommands(); }
}  // namespace GameScr
