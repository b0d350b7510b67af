#include "social/messages/plus_menu.h"

#include <algorithm>
#include <array>

#include "app/GameCanvas.h"
#include "app/Key.h"
#include "base/text.h"
#include "game/hud/hud_layout.h"
#include "game/hud/hud_touch.h"
#include "game/items/item_cells.h"
#include "game/panel/feature_panel.h"
#include "game/panel/panel_state.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/messages/emojis.h"
#include "social/messages/layout.h"
#include "social/messages/links.h"
#include "social/messages/pieces.h"
#include "social/messages/typing.h"
#include "social/messages/views.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/kinds.h"

namespace {
using namespace TinNhan;
enum Page { Emojis, Items, Position };
constexpr std::array captions{"Biểu cảm", "Vật phẩm", "Tọa độ"};
constexpr int buttonSize = 41, buttonPitch = 46, edge = 5, buttonsSize = 142;
constexpr int emojiCell = 26, emojiPicture = 20, mostColumns = 13;
constexpr int listHeight = 20, itemBox = 4;

struct State {
  bool isOpen = false;
  int page = Emojis;
  int list = BAG;
  int chosen = -1;  // emoji or cell
  bool isBoxAsked = false;
  panel::RowList rows;  // of cells
};

// ---- Where it stands
Area buttonArea(int index) {
  const auto menu = GetPlusMenu();
  return {menu.x + edge + 4 + buttonPitch * (index % 3), menu.y + edge + 4 + buttonPitch * (index / 3), buttonSize - 1,
          buttonSize - 1};
}
Area content() {
  const auto menu = GetPlusMenu();
  const int left = menu.x + 2 * edge + buttonsSize;
  return {left, menu.y + edge, menu.x + menu.w - edge - left, buttonsSize};
}
Area listArea(int index) {
  const auto all = content();
  const int w = (all.w - 6) / 3;
  return {all.x + 3 + index * w, all.y + 3, w - 2, listHeight};
}

// The cells that scroll.
struct Grid {
  Area area;
  int cell, columns, count;

  int left() const { return area.x + (area.w - columns * cell) / 2; }
  panel::RowList& placed() const {
    auto& rows = tab<State>().rows;
    rows.place(area, (count + columns - 1) / columns, cell);
    return rows;
  }
  int tapped() const {  // once a tick; -1: none
    const int row = placed().update(), x = GameCanvas::px() - left(), index = row * columns + x / cell;
    if (row < 0 || x < 0 || x >= columns * cell || index >= count) return -1;
    GameScr::consumeTap();
    return index;
  }
  template <class F>
  void paint(mGraphics& g, F paintCell) const {  // paintCell(index, x, y)
    placed().paint(g, [&](int row, const Area& place) {
      for (int i = row * columns; i < std::min(count, (row + 1) * columns); i++)
        paintCell(i, left() + i % columns * cell, place.y);
    });
  }
};

Grid emojiGrid() {
  const auto all = content();
  const Area area{all.x + 1, all.y + 2, all.w - 2, all.h - 4};
  return {area, emojiCell, std::clamp(area.w / emojiCell, 1, mostColumns), int(GetEmojis().size())};
}

// What is worn is shown without the empty places between.
std::vector<Ref<Item>> listedItems() {
  const auto own = Char::ownChar();
  const int list = tab<State>().list;
  const auto& all = list == BOX ? own->box : list == BODY ? own->body : own->bag;
  std::vector<Ref<Item>> items(all.begin(), all.end());
  if (list == BODY) std::erase_if(items, [](auto& item) { return !item; });
  return items;
}

Grid itemGrid(int count) {
  const auto all = content();
  const Area area{all.x + 3, all.y + listHeight + 7, all.w - 6, all.h - listHeight - 10};
  const int columns = std::max(1, (area.w - 2 * itemBox) / GameScr::cellSize);
  return {area, GameScr::cellSize, columns, std::max(count, 2 * columns)};
}

// ---- Input
void show(int page) {
  auto& s = tab<State>();
  if (std::exchange(s.page, page) == page) return;
  s.chosen = -1;
  s.rows.toTop();
}

void showList(int list) {
  auto& s = tab<State>();
  if (std::exchange(s.list, list) == list) return;
  s.chosen = -1;
  s.isBoxAsked = false;
  s.rows.toTop();
}

// Only its keeper's window brings it otherwise.
void askForBox() {
  auto& s = tab<State>();
  if (s.list != BOX || !Char::ownChar()->box.empty() || std::exchange(s.isBoxAsked, true)) return;
  Service::GetCurrent()->openUI(ShopId::chest);
}

void handleEmojis() {
  const int index = emojiGrid().tapped();
  if (index < 0) return;
  tab<State>().chosen = index;
  GetLine().setText(text(GetLine().text, "#", GetEmojis()[std::size_t(index)].id));
}

void handleItems() {
  for (int i = 0; i < 3; i++)
    if (IsTaken(listArea(i))) return showList(i);
  askForBox();
  const auto items = listedItems();
  const int index = itemGrid(int(items.size())).tapped();
  if (index < 0 || index >= int(items.size()) || !items[std::size_t(index)]) return;
  const auto& item = items[std::size_t(index)];
  tab<State>().chosen = index;
  GetLine().setText(GetItemLink(*item));
  LinkItem(item, ItemList(tab<State>().list));
}

bool handleButtons() {
  for (int i = 0; i < int(captions.size()); i++) {
    if (!IsTaken(buttonArea(i))) continue;
    show(i);
    if (i == Position) GetLine().setText(GetOwnPlaceLink() + " ta đang ở đây!");
    return true;
  }
  return false;
}

// The line below it goes on working.
bool handle() {
  const auto menu = GetPlusMenu(), footer = GetFooter().band;
  if (!tab<State>().rows.isHeld() && (footer.isHeld() || handleButtons())) return !footer.isHeld();
  const int page = tab<State>().page;
  if (page == Emojis) handleEmojis();
  if (page == Items) handleItems();
  const bool isTappedBeside = GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease() && !menu.isHeld();
  if (isTappedBeside) GameScr::consumeTap();
  if (isTappedBeside || keys::take(Key::RIGHT_SOFT)) ClosePlusMenu();
  return GameCanvas::isPointerDown() || GameCanvas::isPointerJustRelease();
}

// ---- Painting
void write(mGraphics& g, const std::string& caption, int x, int y) {
  mFont::style10->drawString(g, caption, x, y, mFont::CENTER);
}

void paintEmojis(mGraphics& g) {
  emojiGrid().paint(g, [&](int i, int x, int y) {
    constexpr int middle = emojiCell / 2;
    if (i == tab<State>().chosen) {
      g.setColor(Paint::lightColor);
      g.drawRect(x + 1, y + 1, emojiCell - 3, emojiCell - 3);
    }
    PaintEmoji(g, GetEmojis()[std::size_t(i)], x + middle, y + middle, emojiPicture);
  });
}

void paintItems(mGraphics& g) {
  constexpr std::array<const char*, 3> lists{"Hành trang", "Rương đồ", "Trang bị"};
  constexpr std::array<const char*, 3> empty{"Chưa có dữ liệu", "Đang tải rương đồ", "Chưa có trang bị"};
  const int list = tab<State>().list;
  for (int i = 0; i < 3; i++) {
    const auto place = listArea(i);
    FillBox(g, place, i == list ? Paint::panelColor : Paint::darkColor, Paint::boxBorder);
    write(g, lists[std::size_t(i)], place.x + place.w / 2, place.y + 3);
  }
  const auto items = listedItems();
  const auto grid = itemGrid(int(items.size()));
  if (items.empty())
    return write(g, empty[std::size_t(list)], grid.area.x + grid.area.w / 2, grid.area.y + grid.area.h / 2 - 6);
  grid.paint(g, [&](int i, int x, int y) {
    GameScr::paintEmptyCell(g, x, y);
    const auto item = i < int(items.size()) ? items[std::size_t(i)] : nullptr;
    if (item && item->template_) GameScr::paintItemCell(g, item, x, y);
    if (item && item->quantity > 1)
      mFont::style17->drawString(g, text(item->quantity), x + grid.cell, y + grid.cell - mFont::style17->getHeight(),
                                 mFont::RIGHT);
  });
  grid.paint(g, [&](int i, int x, int y) {  // over its neighbours
    if (i != tab<State>().chosen) return;
    g.setColor(Paint::lightColor);
    g.drawRect(x, y, grid.cell, grid.cell);
  });
}

void paintButton(mGraphics& g, int index) {
  const auto place = buttonArea(index);
  const bool isChosen = index == tab<State>().page;
  FillBox(g, place, isChosen ? Paint::panelColor : Paint::darkColor, isChosen ? Paint::lightColor : Paint::cellBorder);
  const auto words = split(captions[std::size_t(index)], " ");
  int y = place.y + place.h / 2 - 6 * int(words.size());
  for (auto& word : words) {
    write(g, word, place.x + place.w / 2, y);
    y += 12;
  }
}

void paint(mGraphics& g) {
  const auto menu = GetPlusMenu();
  Paint::paintFrame(menu.x, menu.y, menu.w, menu.h, g);
  for (int i = 0; i < int(captions.size()); i++) paintButton(g, i);
  FillBox(g, content(), Paint::rowColor, Paint::boxBorder);
  const int page = tab<State>().page;
  if (page == Emojis) paintEmojis(g);
  if (page == Items) paintItems(g);
}

bool isOpen() { return GameScr::getIsTinNhanPanel() && tab<State>().isOpen; }
const MessageOverlays rows{{MessageOverlays::Menu, "plus menu", isOpen, paint, handle}};
}  // namespace

namespace TinNhan {
void TogglePlusMenu() {
  auto& s = tab<State>();
  s.isOpen = !s.isOpen;
  s.rows.toTop();
}
void ClosePlusMenu() {
  auto& s = tab<State>();
  s.isOpen = false;
  s.rows.toTop();
}
}  // namespace TinNhan
