#include "game/settings/item_list.h"

#include "Functions/Auto/Handle.h"
#include "app/ClientSettings.h"
#include "base/text.h"
#include "game/GameScr.h"
#include "game/actions.h"
#include "game/item_cells.h"
#include "game/panel_frame.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "game/service_panel.h"
#include "game/settings/settings.h"
#include "platform/mResources.h"
#include "ui/InfoMe.h"
#include "ui/Scroll.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
using namespace GameScr;
constexpr int add = 1234567, remove = 1234568, sort = 110221, backToSettings = 11087;
constexpr int width = 230, height = 260, fewestCells = 30;

MyVector<int>& list() { return ClientSettings::getPreferences().autoUseIds; }

const Array<std::string>* titles() {
  static Array<std::string> names{"Tự dùng item", ""};
  names[1] = mResources::deleteItemTabs[1];
  return &names;
}

// They stand for their kind: there may be none in the bag.
Items kinds() {
  Items cells(std::max(fewestCells, list().size()));
  for (int i = 0; i < list().size(); i++) {
    const auto kind = ItemTemplates::getTemplate(list().elementAt(i));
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

Ref<Command> removeKey(const Ref<Item>& item) {
  return item ? make<Command>(mResources::remove, remove, item->template_->templateId) : nullptr;
}
Ref<Command> addKey(const Ref<Item>& item) {
  return item ? make<Command>("Thêm", add, item) : make<Command>(mResources::sort, sort);
}

void addKind(const Value& param) {
  const auto item = param.object<Item>();
  if (!item || !item->template_) return InfoMe::showSystemMessage("Không tìm thấy vật phẩm.");
  if (!list().contains(item->template_->templateId)) list().addElement(item->template_->templateId);
  Handle::SaveSettings();
  InfoMe::showSystemMessage(text("Đã thêm tự dùng: ", item->template_->name));
}

void removeKind(const Value& kind) {
  list().removeElement(kind.get<int>(-1));
  Handle::SaveSettings();
  setItemSelect(std::clamp(getItemSelect(), 0, std::max(0, list().size() - 1)));
  updateItemCommands();
  InfoMe::showSystemMessage("Đã xóa khỏi danh sách tự dùng.");
}

void paint(mGraphics& g) {
  paintTabbedPanelFrame(g, *titles(), false);
  paintBagGrid(g, kinds());
}

struct Back : IActionListener {
  void perform(int, const Value&) override { openSettings(Settings::Auto); }
};

const ServicePanel rows{{.tag = "items to use",
                         .isOpen = getIsDeleteItemPanel,
                         .titles = titles,
                         .blocks = blocks,
                         .key = removeKey,
                         .bagKey = addKey,
                         .paint = paint}};
const Actions actions{{add, addKind}, {remove, removeKind}};
}  // namespace

void GameScr::openAutoUseList() {
  static Back back;
  closeAllPanels();
  setIsDeleteItemPanel(true);
  setPopupSize(width, height);
  instance()->right = make<Command>(mResources::close, &back, backToSettings);
  selectPanelCell(0);
}
