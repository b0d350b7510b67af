// The tab with the clan's items, which can be used or given to a member.
#include <algorithm>

#include "base/text.h"
#include "game/clan/clan_panel.h"
#include "panel/GameScr.h"
#include "panel/items/item_cells.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "social/Clan.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
void openMenu(const Value& param);
void use(const Value& item);
void give(const Value& item);
// Template id of the one item whose menu offers to use it; any other item is offered as a gift to
// a member.
constexpr int usableItem = 281;

// Without a clan, or while its list is empty, this gives storageSlots null entries, so the grid
// still has empty cells to paint and the cursor a range to move in. Callers must therefore expect
// null entries.
const Array<Ref<Item>>& storedItems() {
  static const Array<Ref<Item>> none(Clan::storageSlots);
  const auto own = Char::getClan();
  return own && !own->items.empty() ? own->items : none;
}
// Null if the focus is not on the grid, the cell is out of range, or the cell is empty.
Ref<Item> selected() {
  const int cell = getItemSelect();
  return getPanelFocus() > 0 && cell >= 0 && cell < storedItems().size() ? storedItems()[cell] : nullptr;
}

void paint(mGraphics& g) {
  setPopupContentX(getPopupX() + 3);
  setPopupContentY(getPopupY() + 32);
  g.setColor(Paint::listBackColor);
  g.fillRect(getPopupContentX() - 1, getPopupContentY() - 1, getGridColumns() * cellSize + 3,
             visibleGridRows() * cellSize + 3);
  paintBagGrid(g, storedItems());
  paintItemInfo(g);
}

// On an empty cell only the item info is closed. Otherwise the left key gets a command that holds
// this item itself, not its cell number.
void updateKeys() {
  const auto item = selected();
  if (!item) return setIsItemInfoOpen(false);
  const auto screen = instance();
  screen->left = make<Command>(mResources::select, openMenu, item);
  showItemInfo(item);
}

// A cell of -1 takes the focus off the grid. The stored selection stays at 0 or above even then,
// because moveByKeys() divides it to find the row to scroll to.
void select(int cell) {
  setPanelFocus(cell >= 0 ? 1 : 0);
  setItemSelect(std::max(0, cell));
  setIsItemInfoOpen(false);
  clan::refreshKeys();
}

// Left and right wrap around the ends of the list. Down stays put if there is no cell below. Up
// from the first row leaves the grid: with 6 columns, cell 2 gives max(2 - 6, -1) = -1.
void moveByKeys() {
  if (getPanelFocus() == 0) return;
  const int count = storedItems().size(), columns = getGridColumns(), cell = getItemSelect();
  int next = cell;
  if (keys::takeLeft()) next = cell > 0 ? cell - 1 : count - 1;
  else if (keys::takeRight()) next = cell + 1 < count ? cell + 1 : 0;
  else if (keys::takeDown()) next = cell + columns < count ? cell + columns : cell;
  else if (keys::takeUp()) next = std::max(cell - columns, -1);
  if (next == cell) return;
  select(next);
  // Uses the stored selection instead of next, which may be -1 here.
  getPanelScroll().moveTo(getItemSelect() / columns * getPanelScroll().itemSize);
}

void handle() {
  moveByKeys();
  if (getIsItemInfoOpen()) getDetailScroll().updateKey();
  const auto touch = getPanelScroll().updateKey();
  if (!touch.isFinish || touch.selected < 0 || touch.selected >= storedItems().size()) return;
  select(touch.selected);
  Sound::click();
}

// ---- Commands. They carry the item, because the storage may change before the player chooses.

// True if the item is still in its cell of the storage. If not, tells the player so.
bool isStillStored(const Ref<Item>& item) {
  // The cell is compared by template, so another item of the same kind in that cell counts as the
  // same one.
  const auto& items = storedItems();
  const auto now = item && item->index >= 0 && item->index < items.size() ? items[item->index] : nullptr;
  if (now && now->template_->templateId == item->template_->templateId) return true;
  InfoMe::showSystemMessage(mResources::itemNotFound);
  return false;
}

void openMenu(const Value& param) {
  const auto item = param.object<Item>();
  if (!item) return;
  const bool isUsable = item->template_->templateId == usableItem;
  GameCanvas::showMenu(
      {make<Command>(isUsable ? mResources::use : mResources::giveToMember, isUsable ? use : give, item)});
}

// Taking an item out shifts the indexes of the items after it, so wait for the new list before the next request.
bool beginTaking(const Ref<Item>& item) { return isStillStored(item) && awaited::tryBegin(awaited::ClanOrder); }

void use(const Value& item) {
  const auto used = item.object<Item>();
  // The item is checked before the wait begins, so an item that is gone leaves no order waiting
  // for a reply.
  if (!beginTaking(used)) return;
  Service::GetCurrent()->useClanItem(used->index);
  Service::GetCurrent()->requestClanGuardians();
}
// Second half of give(): runs when the name is confirmed. An empty name sends nothing. The item is
// checked only now, because the storage may have changed while the player was typing.
void nameTyped(const Value& item) {
  const auto member = trim(GameCanvas::getInputDlg()->field->text);
  if (member.empty()) return GameCanvas::startOKDlg(mResources::valueInvalid);
  GameCanvas::endDialog();
  const auto gift = item.object<Item>();
  if (!beginTaking(gift)) return;
  Service::GetCurrent()->giveClanItem(gift->index, member);
  Service::GetCurrent()->requestClanGuardians();
}

// Only asks for the name. The item travels inside the dialog's command to nameTyped(), which sends
// the request.
void give(const Value& item) {
  GameCanvas::getInputDlg()->setInfo(mResources::enterMemberName, make<Command>("OK", nameTyped, item),
                                     TField::INPUT_ANY);
}
}  // namespace

const clan::Tab clan::storage{paint, updateKeys, handle};
