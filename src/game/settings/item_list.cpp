/*
 * Edits two lists of item kinds, those used automatically and those sold, in one panel. The flag
 * isForUse decides which list the titles, cells and keys refer to, so it must be set before the
 * panel is filled. Items chosen in the bag are added and cells of the list are removed; both paths
 * end by saving the settings.
 */
#include "game/settings/item_list.h"

#include "app/ClientSettings.h"
#include "auto/Handle.h"
#include "auto/bag/sell_ids.h"
#include "base/text.h"
#include "game/character/bag_commands.h"
#include "game/items/item_cells.h"
#include "game/panel/panel_frame.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/panel/service_panel.h"
#include "game/screen/GameScr.h"
#include "game/settings/settings.h"
#include "platform/mResources.h"
#include "ui/InfoMe.h"
#include "ui/Scroll.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
using namespace GameScr;
using P = Preferences;
void addKind(const Value& param);
void removeKind(const Value& param);
void compactKinds(const Value&);
constexpr int width = 230, height = 206, fewestCells = 30;

struct State {
  bool isForUse = false;  // else they are sold
};
bool isForUse() { return tab<State>().isForUse; }

P& wanted() { return ClientSettings::getPreferences(); }

// The array is static because the caller gets a pointer to it. Its second title is copied at each
// call, so it follows the current texts.
const Array<std::string>* titles() {
  static Array<std::string> forUse{"Tự dùng item", ""};
  forUse[1] = mResources::deleteItemTabs[1];
  return isForUse() ? &forUse : &mResources::deleteItemTabs;
}

// They stand for their kind: there may be none in the bag.
Items kinds() {
  std::vector<int> ids = wanted().autoUseIds.copy();
  if (!isForUse()) ids.assign(wanted().sellIds.begin(), wanted().sellIds.end());
  // At least 30 cells, so that a short list still fills the grid; 45 kinds give 45 cells.
  Items cells(std::max(fewestCells, int(ids.size())));
  for (int i = 0; i < int(ids.size()); i++) {
    const auto kind = ItemTemplates::getTemplate(ids[std::size_t(i)]);
    // A kind without a template leaves its cell empty and doesn't move the later ones, so a cell's
    // number remains its position in the list.
    if (!kind) continue;
    cells[i] = make<Item>();
    cells[i]->template_ = kind;
    // This is the position in the list, not a place in the bag.
    cells[i]->index = i;
    cells[i]->detailsLoaded = true;
  }
  return cells;
}

std::vector<ServicePanel::Block> blocks() {
  return {{.columns = getGridColumns(), .items = kinds(), .isScrolled = true}};
}

Ref<Command> removeKey(const Ref<Item>& item) {
  // Passes the kind's number, while addKey() passes the item itself; removeKind() and addKind()
  // read their parameter accordingly.
  if (item) return make<Command>(mResources::remove, removeKind, item->template_->templateId);
  return isForUse() ? nullptr : make<Command>(mResources::sort, compactKinds);
}
Ref<Command> addKey(const Ref<Item>& item) {
  return item ? make<Command>(mResources::add, addKind, item) : make<Command>(mResources::sort, sortBag);
}

void addKind(const Value& param) {
  const auto item = param.object<Item>();
  if (!item || !item->template_) return InfoMe::showSystemMessage("Không tìm thấy vật phẩm.");
  const int kind = item->template_->templateId;
  if (!isForUse()) {
    Handle::AddSellId(kind);
  } else {
    // A kind is kept only once, though the message appears for a repeated one too.
    if (!wanted().autoUseIds.contains(kind)) wanted().autoUseIds.addElement(kind);
    InfoMe::showSystemMessage(text("Đã thêm tự dùng: ", item->template_->name));
  }
  Handle::SaveSettings();
}

void removeKind(const Value& param) {
  const int kind = param.get<int>(-1);
  if (isForUse()) {
    wanted().autoUseIds.removeElement(kind);
    // The list is now shorter: if the last of five was selected, the selection moves from 4 to 3.
    // For an empty list it becomes 0.
    setItemSelect(std::clamp(getItemSelect(), 0, std::max(0, wanted().autoUseIds.size() - 1)));
    InfoMe::showSystemMessage("Đã xóa khỏi danh sách tự dùng.");
  } else {
    Handle::RemoveSellId(kind);
  }
  Handle::SaveSettings();
  // The selected cell may now hold another kind or none, and the old command would still carry the
  // removed one.
  updateItemCommands();
}

void compactKinds(const Value&) {
  if (!isForUse()) Handle::CompactSellIds();
}

void paint(mGraphics& g) {
  paintTabbedPanelFrame(g, *titles(), false);
  paintBagGrid(g, kinds());
}

void backToSettings() {
  // Without this the panel would still show the list for use when it is next opened for selling.
  tab<State>().isForUse = false;
  openSettings(Settings::Auto);
}

const ServicePanel rows{{.tag = "item kinds",
                         .isOpen = getIsDeleteItemPanel,
                         .titles = titles,
                         .blocks = blocks,
                         .key = removeKey,
                         .bagKey = addKey,
                         .paint = paint}};
}  // namespace

void GameScr::openAutoUseList() {
  closeAllPanels();
  // Set after the other panels are closed and before a cell is selected, because the titles and
  // keys depend on it.
  tab<State>().isForUse = true;
  setIsDeleteItemPanel(true);
  setPopupSize(width, height);
  instance()->right = make<Command>(mResources::close, backToSettings);
  selectPanelCell(0);
}
