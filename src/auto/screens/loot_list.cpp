/*
 * Lets the player tick the items that belong to one of the lists of AutoLoot, in a paged window
 * with buttons for turning pages and for typing ids. The offered ids are collected once when the
 * window opens and again after ids were typed; the ticks are read from AutoLoot at each painting,
 * so they show the real list. Each round of input first turns the page, then places the rows, then
 * applies the player's choice to them. Drawing and touch use the same functions for the layout, so
 * a button is pressed where it is painted.
 */
#include "auto/screens/loot_list.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <utility>
#include <vector>

#include "auto/bag/AutoLoot.h"
#include "base/text.h"
#include "game/settings/settings.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/RowList.h"
#include "panel/pinned_panel.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"
#include "ui/pieces.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/items/ItemTemplate.h"

namespace {
// listTop is measured from the top edge of the window, and corner is the width of the place that
// closes it. longestList limits the text that can be typed, not the number of ids.
constexpr int rowHeight = 26, listTop = 30, corner = 30, longestList = 200;

// Common materials, which the player can always add to a loot list
struct Material {
  int itemTemplate;
  std::string_view name;
};
// The size is written out, so it has to be raised along with the entries. If it were larger than
// their number, the rest would be filled with entries of id 0 and no name, and item 0 would be
// offered.
constexpr std::array<Material, 13> refineMaterials{{{449, "Lang Hồn Thảo"},
                                                    {450, "Lang Hồn Mộc"},
                                                    {451, "Địa Lang Thảo"},
                                                    {452, "Tam Lục Diệp"},
                                                    {453, "Xích Lan Hoa"},
                                                    {454, "Chuyển Tinh Thạch"},
                                                    {455, "Tụ Tinh Thạch Sơ Cấp"},
                                                    {456, "Tụ Tinh Thạch Trung Cấp"},
                                                    {457, "Tụ Tinh Thạch Cao Cấp"},
                                                    {656, "Đá Năng Lượng Băng"},
                                                    {657, "Đá Năng Lượng Hỏa"},
                                                    {658, "Đá Năng Lượng Gió"},
                                                    {659, "Đá Ma Thuật"}}};

// ids is collected ahead and not on each painting. An item that is unticked therefore keeps its
// row, and the player can tick it again at once.
struct State {
  int option = 0, page = 0;
  std::vector<int> ids;  // the offered items; their order stays while the player ticks some
  panel::RowList rows;   // the rows of the shown page
};
State& state() { return tab<State>(); }

// Declared ahead because tap() and handle() close the panel, while its definition at the end needs
// both painting and handling to be known.
extern const Panel lootList;

const std::vector<int>& listed() { return AutoLoot::GetIdList(state().option); }
bool isListed(int id) { return std::ranges::count(listed(), id) > 0; }

// The order of these passes is the order on the screen: items already in the list, then the common
// materials, then the bag and the ground. Each id keeps its first place, so if 454 is already
// listed, it stands at the top and is skipped among the materials.
std::vector<int> candidates() {
  std::vector<int> ids;
  const auto offer = [&](int id) {
    if (std::ranges::count(ids, id) == 0) ids.push_back(id);
  };
  // Cells of the bag may be empty, and an item without a template has no id to offer.
  const auto offerKind = [&](const auto& item) {
    if (item && item->template_) offer(item->template_->templateId);
  };
  for (int id : listed()) offer(id);
  for (auto& material : refineMaterials) offer(material.itemTemplate);
  for (auto& item : Char::ownChar()->bag) offerKind(item);
  for (auto& item : GameScr::getItemMaps()) offerKind(item);
  return ids;
}

// The names of the common materials are looked up first and so take precedence over the
// template's. An unknown id, or one whose template has no name yet, gets a general word; the row
// still shows the id beside it.
std::string nameOf(int id) {
  const auto known = std::ranges::find(refineMaterials, id, &Material::itemTemplate);
  if (known != refineMaterials.end()) return std::string(known->name);
  const auto kind = ItemTemplates::getTemplate(id);
  return kind && !kind->name.empty() ? kind->name : "Vật phẩm";
}

// Goes back to the first page, since the items on each page may have changed. Ids that were just
// added now stand among the listed ones at the front.
void showCandidates() {
  state().ids = candidates();
  state().page = 0;
  state().rows.toTop();
}

// Asks for the ids of items to add to the list, separated by commas, semicolons or blanks.
void askIds() {
  GameCanvas::askText("Nhập ID vật phẩm cần thêm (0-32767)", longestList, [](const std::string& typed) {
    std::string all;
    // SetIdList gets the complete list, so the present ids are written before the typed ones. With
    // 449 and 450 listed and "12;13" typed, the text is "449,450,12;13". The comma after each id
    // keeps the last one apart from the typed text.
    for (int id : listed()) all += text(id, ",");
    if (!AutoLoot::SetIdList(state().option, all + typed)) return GameCanvas::startOKDlg("ID phải từ 0 đến 32767.");
    showCandidates();
  });
}

// ---- Layout: above the soft keys
Area box() {
  // The height left above the soft keys. The window is centred in it and takes at most 440 each
  // way: a screen 320 wide gives a width of 312 and a left edge at 4.
  const int room = GameCanvas::height - mScreen::commandBarHeight - 4;
  const int w = std::min(440, GameCanvas::width - 8), h = std::min(440, room - 12);
  return {(GameCanvas::width - w) / 2, (room - h) / 2, w, h};
}
// The 76 covers the title above the rows and the buttons below them. A window 284 high has room
// for (284 - 76) / 26 = 8 rows. At least one row is assumed, because lastPage() divides by this
// number.
int rowsPerPage() { return std::max(1, (box().h - 76) / rowHeight); }
// Counts from 0. With 8 rows to a page, 16 items end on page 1 and 17 items on page 2; without the
// -1, 16 items would get an empty third page.
int lastPage() { return (int(state().ids.size()) - 1) / rowsPerPage(); }

// Also called with 0 in each round of input, which brings the page back into range if the window
// has become larger and needs fewer pages. While the page stays the same, the rows keep their
// position.
void turnPage(int by) {
  const int page = std::clamp(state().page + by, 0, lastPage());
  if (page == std::exchange(state().page, page)) return;
  state().rows.toTop();
}

struct Button {
  const char* caption;
  void (*press)();
};
constexpr std::array<Button, 3> buttons{
    {{"< Trước", [] { turnPage(-1); }}, {"Thêm ID", askIds}, {"Sau >", [] { turnPage(1); }}}};
// Spreads the three buttons evenly: index 0 stands at the left edge, 2 at the right edge, and 1
// halfway between them.
Area buttonArea(int index) {
  const int w = mScreen::commandWidth, room = box().w - 16 - w;
  return {box().x + 8 + index * room / 2, box().y + box().h - 43, w, mScreen::commandBarHeight};
}

// Turns a row of the shown page into an id. With 8 rows to a page, row 3 of page 2 is the item at
// position 19.
int idIn(int row) { return state().ids.at(std::size_t(state().page * rowsPerPage() + row)); }

void placeRows() {
  // The last page may be only partly filled: of 17 items with 8 to a page, page 2 has min(8, 17 -
  // 16) = 1 row. The area keeps its full height all the same.
  const int count = std::min(rowsPerPage(), int(state().ids.size()) - state().page * rowsPerPage());
  state().rows.place({box().x + 6, box().y + listTop, box().w - 12, rowsPerPage() * rowHeight}, count, rowHeight);
}

// A negative row means that none was chosen. The new state is the opposite of what AutoLoot has
// now, so the tick needs no copy of its own.
void flip(int row) {
  if (row >= 0) AutoLoot::SetListed(state().option, idIn(row), !isListed(idIn(row)));
}

// ---- Touch and keys. While the window is open, nothing else gets them.
void tap() {
  const int x = GameCanvas::px(), y = GameCanvas::py();
  // A tap on the corner with the X closes the window, and so does one outside of it. Both are
  // checked before the buttons.
  const Area close{box().x + box().w - corner, box().y, corner, corner - 5};
  if (!box().holds(x, y) || close.holds(x, y)) {
    lootList.close();
    return;
  }
  for (int i = 0; i < int(buttons.size()); i++)
    if (buttonArea(i).holds(x, y)) return buttons.at(std::size_t(i)).press();
}

void handle() {
  if (GameCanvas::pressedKeys()[Key::RIGHT_SOFT]) lootList.close();
  if (keys::take(Key::LEFT_SOFT)) askIds();
  // Left and right pressed together cancel out. The page has to be turned before the rows are
  // placed, so that the choice below is applied to the items of the new page.
  turnPage(int(keys::takeRight()) - int(keys::takeLeft()));
  placeRows();
  flip(state().rows.choose());
  if (keys::takeFire()) flip(state().rows.selected());
  if (GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease()) {
    Sound::click();
    GameCanvas::consumeTap();
    tap();
  }
  // Clears the keys that weren't used here as well, so that none of them acts on what lies under
  // the window.
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
}

void paint(mGraphics& g) {
  const auto [x, y, w, h] = box();
  auto& font = *mFont::style10;
  Paint::paintFrame(x, y, w, h, g);
  g.setColor(Paint::darkColor);
  g.fillRect(x + 6, y + 24, w - 12, h - 72);
  mFont::style11->drawString(g, AutoLoot::OptionLabels.at(std::size_t(state().option)), x + 9, y + 7, mFont::LEFT);
  mFont::style11->drawString(g, "X", x + w - 15, y + 7, mFont::CENTER);
  // Placed here too, because the size of the window follows the screen and may have changed since
  // the last input was handled.
  placeRows();
  state().rows.paint(g, [&](int row, const Area& place) {
    const int id = idIn(row), top = place.y;
    if (row == state().rows.selected()) {
      g.setColor(Paint::frameColor);
      g.fillRect(place.x, top, place.w, place.h);
    }
    Paint::paintCheckBox(g, x + 10, top + 7, isListed(id));
    // Shortened to the width that is left beside the check box, so a long name doesn't run over
    // the edge of the frame.
    font.drawString(g, hud::shortened(text(nameOf(id), " [", id, "]"), font, w - 45), x + 28, top + 6, mFont::LEFT);
  });
  for (int i = 0; i < int(buttons.size()); i++)
    Paint::paintButton(g, buttons.at(std::size_t(i)).caption, buttonArea(i).x, buttonArea(i).y, buttonArea(i).isHeld());
  Paint::paintShrunkToFit(g, mFont::style15, "Tích món muốn thêm vào danh sách", x + w / 2, y + h - 18, w - 12);
}

const Panel lootList{
    {.tag = "loot list", .layer = Panel::Window, .getsAllInput = true, .paint = paint, .handle = handle}};
}  // namespace

void openLootList(int option) {
  // Replaces the whole state, so nothing of an earlier list remains. It must come first: the title
  // and the collected items both depend on the option.
  state() = {.option = option};
  lootList.openAbove();
  showCandidates();
}
