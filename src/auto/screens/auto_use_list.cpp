/*
 * Shows the kinds of items that are used automatically next to the bag, and lets the player move
 * kinds between the two. The list itself is Preferences::autoUseIds; the cells are rebuilt from it
 * whenever they are needed, so there is no second copy to keep in step. The panel at the end ties
 * the callbacks together: a cell of the list gets the key that removes, a cell of the bag the key
 * that adds. Adding waits for the answer to askToUseAlways, removing acts at once, and both save
 * the settings.
 */
#include "auto/screens/auto_use_list.h"

#include "auto/bag/auto_items.h"
#include "auto/screens/auto_use_list.h"
#include "base/text.h"
#include "game/character/bag_commands.h"
#include "game/settings/settings.h"
#include "panel/GameScr.h"
#include "panel/items/item_cells.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "panel/soft_keys.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "ui/InfoMe.h"
#include "ui/Scroll.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
using P = Preferences;
// Declared ahead because the two functions that make the soft keys refer to the handlers before
// they are defined.
void addKind(const Value& param);
void removeKind(const Value& param);
// A shorter list is filled up with empty cells to this number: 3 kinds still give a grid of 30,
// while 40 kinds give 40.
constexpr int fewestCells = 30;

P& preferences() { return ClientSettings::getPreferences(); }

// The array is static because the caller gets a pointer to it. The second title is fetched again
// at each call, so it follows a change in mResources.
const Array<std::string>* titles() {
  static Array<std::string> all{"Tự dùng item", ""};
  all[1] = mResources::deleteItemTabs[1];
  return &all;
}

// An item for each kind in the list, made only for painting, because the bag may have none of that kind.
Items kinds() {
  const std::vector<int> ids = preferences().autoUseIds.copy();
  Items cells(std::max(fewestCells, int(ids.size())));
  for (int i = 0; i < int(ids.size()); i++) {
    const auto kind = ItemTemplates::getTemplate(ids[std::size_t(i)]);
    // An id without a template leaves its cell empty instead of closing the gap. Cell i thus still
    // belongs to the id at position i of the list.
    if (!kind) continue;
    cells[i] = make<Item>();
    cells[i]->template_ = kind;
    cells[i]->index = i;
    cells[i]->detailsLoaded = true;
  }
  return cells;
}

std::vector<ServicePanel::Block> blocks() {
  return {{.columns = getGridColumns(), .items = kinds(), .isScrolled = true}};
}

// An empty cell gets no key. The command carries the template id and not the position, so it
// removes the right kind even if the selection has moved.
Ref<Command> removeKey(const Ref<Item>& item) {
  return item ? make<Command>(mResources::remove, removeKind, item->template_->templateId) : nullptr;
}
// An empty cell of the bag has nothing to add, so its key sorts the bag instead.
Ref<Command> addKey(const Ref<Item>& item) {
  return item ? make<Command>(mResources::add, addKind, item) : make<Command>(mResources::sort, sortBag);
}

void addKind(const Value& param) {
  // The parameter may hold no item, or one without a template; the code below reads the template's
  // id and name.
  const auto item = param.object<Item>();
  if (!item || !item->template_) return InfoMe::showSystemMessage(mResources::itemNotFound);
  // The lambda holds its own reference to the item, which keeps it alive until the answer arrives,
  // even if it has left the bag by then.
  askToUseAlways(item, [item] {
    const int kind = item->template_->templateId;
    // A kind is kept once only. Adding it again changes nothing in the list but still shows the
    // message.
    if (!preferences().autoUseIds.contains(kind)) preferences().autoUseIds.addElement(kind);
    // Being in the list has no effect while the main switch is off, so the message then also says
    // that it is off.
    const auto off = preferences().isAutoUseItem ? "" : text(". ", mResources::optionUseItems, ": ", mResources::off);
    InfoMe::showSystemMessage(text("Đã thêm tự dùng: ", item->template_->name, off));
    ClientSettings::save();
  });
}

void removeKind(const Value& param) {
  const int kind = param.get<int>(-1);
  preferences().autoUseIds.removeElement(kind);
  // Must follow the removal, because it needs the new size. With five kinds and the last one
  // selected, index 4 becomes 3; for an emptied list the inner max keeps the upper bound at 0
  // instead of -1.
  setItemSelect(std::clamp(getItemSelect(), 0, std::max(0, preferences().autoUseIds.size() - 1)));
  InfoMe::showSystemMessage("Đã xóa khỏi danh sách tự dùng.");
  ClientSettings::save();
  // The selected cell may now hold another kind or none, so its key has to be made again.
  updateSoftKeys();
}

void paint(mGraphics& g) {
  paintTabbedPanelFrame(g, *titles(), false);
  paintBagGrid(g, kinds());
}

void backToSettings() { openSettings(Settings::Auto); }

const ServicePanel itemKinds{{.tag = "item kinds",
                              .width = 230,
                              .height = 206,
                              .isTall = true,
                              .isOfPlace = false,
                              .titles = titles,
                              .blocks = blocks,
                              .key = removeKey,
                              .bagKey = addKey,
                              .paint = paint}};
}  // namespace

bool GameScr::getIsDeleteItemPanel() { return itemKinds.isOpen(); }

void GameScr::openAutoUseList() {
  itemKinds.open();
  // Set after the panel is open, so that closing it leads back to the settings tab from which it
  // was opened.
  instance()->right = make<Command>(mResources::close, backToSettings);
  selectPanelCell(0);
}
