// The tab with the bag. Beside the bag are the details of the selected item, which can be used, dropped or sold.
#include "game/character/bag_commands.h"
#include "game/character/char_panel.h"
#include "panel/GameScr.h"
#include "panel/items/item_cells.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Scroll.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;

// Null while the focus is in the tab row, for a cell outside the bag and for an empty slot.
// Callers need only this one check.
Ref<Item> selected() {
  const auto& bag = Char::ownChar()->bag;
  const int cell = getItemSelect();
  return getPanelFocus() > 0 && cell >= 0 && cell < bag.size() ? bag[cell] : nullptr;
}

void updateKeys() {
  const auto screen = instance();
  const auto item = selected();
  if (!item) {
    setIsItemInfoOpen(false);
    // Without an item, only the left key gets a command. The centre key stays empty, because both
    // are cleared before this call.
    screen->left = make<Command>(mResources::sort, sortBag);
    return;
  }
  screen->left = make<Command>(mResources::select, openItemMenu, item);
  screen->center = make<Command>(mResources::use, useFromBag, item);
  showItemInfo(item);
}

void handle() {
  auto& scroll = getPanelScroll();
  // Up from the first row gives cell -1, so the maximum keeps the scroll target at row 0. With 6
  // columns, cell 13 is in row 2, and the list scrolls to 2 * itemSize.
  if (moveCharCell(Char::ownChar()->bag.size(), getGridColumns()))
    scroll.moveTo(std::max(getItemSelect(), 0) / getGridColumns() * scroll.itemSize);
  if (getIsItemInfoOpen()) getDetailScroll().updateKey();
  const auto touch = scroll.updateKey();
  const bool isCell = touch.selected >= 0 && touch.selected < Char::ownChar()->bag.size();
  if (!(touch.isDowning || touch.isFinish) || !isCell) return;
  // Selecting the same cell again would close its details and repeat the sound while the touch
  // lasts.
  if (touch.selected == getItemSelect() && getPanelFocus() > 0) return;
  selectCharCell(touch.selected);
  Sound::click();
}

void paint(mGraphics& g) {
  paintMoneyFooter(g);
  paintGridBack(g);
  paintBagGrid(g, Char::ownChar()->bag);
  paintItemInfo(g);
}

const CharTab rows{{CharTab::Bag, paint, updateKeys, handle}};
}  // namespace
