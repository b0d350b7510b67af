/*
 * Runs the menu above the footer, from which the player adds emojis, item links or the own
 * position to the typed text. The three pages share one scrolling list of cells in State, and each
 * page places it anew before reading input or painting. handle() goes from keys to page buttons,
 * then to the cells of the page, and last to closing. Results go into the field of GetTextField();
 * an item is also handed to LinkItem, since the text alone doesn't carry it.
 */
#include "social/messages/plus_menu.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "panel/feature_panel.h"
#include "panel/items/item_cells.h"
#include "panel/panel_frame.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/TinNhan.h"
#include "social/messages/emojis.h"
#include "social/messages/layout.h"
#include "social/messages/links.h"
#include "social/messages/message_input.h"
#include "social/messages/views.h"
#include "social/messages/widgets.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/kinds.h"

namespace {
using namespace TinNhan;
// The values are also the indexes of captions and of the buttons, so the order must be the same in
// all three.
enum Page { Emojis, Items, Position };
constexpr std::array captions{"Biểu cảm", "Vật phẩm", "Tọa độ"};
constexpr int buttonSize = 41, buttonPitch = 46, edge = 5, buttonsSize = 142;
constexpr int emojiCell = 26, emojiPicture = 20, mostColumns = 13;
constexpr int listHeight = 20, itemBox = 4;

struct State {
  bool isOpen = false;
  bool isOpenedByKey = false;  // the menu then gets the keys, not the text field
  int page = Emojis;
  int list = BAG;
  bool isBoxAsked = false;
  std::string link;  // the last link that was put into the text
  panel::RowList cells;

  void toTop() {
    cells.toTop();
    // Keys need a marked cell to start from. With the mouse nothing is marked, and paintChosen
    // then draws nothing.
    if (!isOpenedByKey) cells.select(-1);
  }
};

// ---- Layout
Area buttonArea(int index) {
  const auto menu = GetPlusMenu();
  return {menu.x + edge + 4 + buttonPitch * (index % 3), menu.y + edge + 4 + buttonPitch * (index / 3), buttonSize - 1,
          buttonSize - 1};
}
Area content() {
  const auto menu = GetPlusMenu();
  // With the menu at x 2 and 315 wide, the content starts at 2 + 10 + 142 = 154 and is 158 wide.
  const int left = menu.x + 2 * edge + buttonsSize;
  return {left, menu.y + edge, menu.x + menu.w - edge - left, buttonsSize};
}
Area listArea(int index) {
  const auto all = content();
  const int w = (all.w - 6) / 3;
  return {all.x + 3 + index * w, all.y + 3, w - 2, listHeight};
}

// Cells that scroll, centred in an area.
struct Grid {
  Area room;
  int cell, columns, count;

  // Input and painting both come through here, so the shared list has the place, count and columns
  // of the current page before it is used. The cells are centred in what the columns leave of the
  // room.
  panel::RowList& placed() const {
    auto& cells = tab<State>().cells;
    const int w = columns * cell;
    cells.place({room.x + (room.w - w) / 2, room.y, w, room.h}, count, cell, columns);
    return cells;
  }
  int picked() const {  // call once a tick; the chosen cell, or -1
    auto& cells = placed();
    const int tapped = cells.choose();
    if (tapped >= 0) GameCanvas::consumeTap();
    // The order of the conditions matters: the fire key is taken only if no cell was tapped and
    // the menu has the keys. In a menu opened by mouse it stays available to the text field.
    return tapped < 0 && tab<State>().isOpenedByKey && keys::takeFire() ? cells.selected() : tapped;
  }
};

Grid emojiGrid() {
  const auto all = content();
  const Area area{all.x + 1, all.y + 2, all.w - 2, all.h - 4};
  // An area 156 wide holds 6 columns of 26. The lower limit keeps at least one column on a very
  // narrow screen, where the division would give 0.
  return {area, emojiCell, std::clamp(area.w / emojiCell, 1, mostColumns), int(GetEmojis().size())};
}

std::vector<Ref<Item>> listedItems() {
  const auto own = Char::ownChar();
  const int list = tab<State>().list;
  const auto& all = list == BOX ? own->box : list == BODY ? own->body : own->bag;
  std::vector<Ref<Item>> items(all.begin(), all.end());
  // Worn items close up without gaps, so a position in this list is not the slot of the item;
  // LinkItem takes item->index for that reason. In the bag and the box, empty slots stay as empty
  // cells.
  if (list == BODY) std::erase_if(items, [](auto& item) { return !item; });
  return items;
}

Grid itemGrid(int count) {
  const auto all = content();
  const Area area{all.x + 3, all.y + listHeight + 7, all.w - 6, all.h - listHeight - 10};
  const int columns = std::max(1, (area.w - 2 * itemBox) / GameScr::cellSize);
  // At least two rows of cells are shown. The count can therefore exceed the number of items, and
  // whoever uses a picked index must check it.
  return {area, GameScr::cellSize, columns, std::max(count, 2 * columns)};
}

// ---- Input
void showPage(int page) {
  auto& s = tab<State>();
  // The cells are shared, so the scroll position and the choice of the old page must not carry
  // over. Choosing the page that is already open leaves them alone.
  if (std::exchange(s.page, page) != page) s.toTop();
}

void showList(int list) {
  auto& s = tab<State>();
  if (std::exchange(s.list, list) == list) return;
  // Lets the box be requested again when the player comes back to it and it is still empty.
  s.isBoxAsked = false;
  s.toTop();
}

// Requests the items of the storage box. The server sends them only in reply to the request that opens the box.
void askForBox() {
  auto& s = tab<State>();
  // This runs on each tick while the page is open. The flag is set last, only when the other
  // conditions call for a request, and then holds back further ones.
  if (s.list != BOX || !Char::ownChar()->box.empty() || std::exchange(s.isBoxAsked, true)) return;
  Service::GetCurrent()->openUI(ShopId::chest);
}

// Adds a link to the typed text. If the previous link is still in the text, replaces it.
void writeLink(const std::string& link) {
  const auto last = std::exchange(tab<State>().link, link);
  auto typed = GetTextField().text;
  // With "<Áo>" put in last, "xem <Áo> nè" becomes "xem <Kiếm +5> nè". An empty last link must be
  // excluded because find() would report it at position 0.
  if (const auto at = typed.find(last); !last.empty() && at != typed.npos) typed.replace(at, last.size(), link);
  else typed += (typed.empty() || typed.back() == ' ' ? "" : " ") + link;
  GetTextField().setText(typed);
}

void handleEmojis() {
  const int index = emojiGrid().picked();
  if (index < 0) return;
  // Typed into the field letter by letter, as if from the keyboard: id 7 becomes "#" and "7".
  for (const char letter : text("#", GetEmojis()[std::size_t(index)].id)) GetTextField().insertChar(char32_t(letter));
}

void handleItems() {
  for (int i = 0; i < 3; i++)
    if (TakeTap(listArea(i))) return showList(i);
  askForBox();
  const auto items = listedItems();
  const int index = itemGrid(int(items.size())).picked();
  // The index may belong to a filler cell behind the last item or to an empty slot.
  if (index < 0 || index >= int(items.size()) || !items[std::size_t(index)]) return;
  const auto& item = items[std::size_t(index)];
  writeLink(GetItemLink(*item));
  // Must go with the text written above: CheckLink accepts the item only while its link is in the
  // text. If a place link later replaces that text, the item is dropped there.
  LinkItem(item, ItemList(tab<State>().list));
}

// The words after the link are remembered as part of it, so writing the place again replaces the
// whole sentence instead of adding a second one.
void writePlace() { writeLink(GetOwnPlaceLink() + " ta đang ở đây!"); }

bool handleButtons() {
  for (int i = 0; i < int(captions.size()); i++) {
    if (!TakeTap(buttonArea(i))) continue;
    showPage(i);
    // Happens on each tap, even if the page is already open, so another tap brings the position up
    // to date.
    if (i == Position) writePlace();
    return true;
  }
  return false;
}

// The Tab key shows the next page. On the page of items, it first goes through the lists.
void handleKeys() {
  // A reference, not a copy: the last line of this function must see the page that showPage has
  // just set. From the emojis, Tab leads to bag, box, worn items, position and back to the emojis.
  const auto& s = tab<State>();
  // Done on each tick, or the letters would go to the field while the menu is meant to have the
  // keys.
  GetTextField().setFocus(false);
  if (s.page == Position && keys::takeFire()) writePlace();
  if (!keys::take(Key::TAB)) return;
  if (s.page == Items && s.list < BODY) return showList(s.list + 1);
  showPage((s.page + 1) % int(captions.size()));
  if (s.page == Items) showList(BAG);
}

// If the menu was opened by mouse, the text field below it can still be used.
bool handle() {
  // Read before anything can close the menu, since closing resets the flag. The key press that
  // closes the menu is thus still reported as handled.
  const bool isOpenedByKey = tab<State>().isOpenedByKey;
  if (isOpenedByKey) handleKeys();
  const auto menu = GetPlusMenu(), footer = GetFooter().band;
  // A press on the footer returns false, which leaves it to the footer; a tapped page button
  // returns true. Neither is looked at while the cells are held, so a drag that ends over them
  // doesn't count as a press there.
  if (!tab<State>().cells.isHeld() && (footer.isHeld() || handleButtons())) return !footer.isHeld();
  const int page = tab<State>().page;
  if (page == Emojis) handleEmojis();
  if (page == Items) handleItems();
  const bool isTappedBeside = GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease() && !menu.isHeld();
  if (isTappedBeside) GameCanvas::consumeTap();
  if (isTappedBeside || keys::take(Key::RIGHT_SOFT) || keys::take(Key::LEFT_SOFT)) ClosePlusMenu();
  return isOpenedByKey || GameCanvas::isPointerDown() || GameCanvas::isPointerJustRelease();
}

// ---- Painting
void write(mGraphics& g, const std::string& caption, int x, int y) {
  mFont::style10->drawString(g, caption, x, y, mFont::CENTER);
}

void paintChosen(mGraphics& g, const panel::RowList& cells, int inset) {
  if (cells.selected() < 0) return;
  // A chosen cell can be partly or fully scrolled away, and its frame must not be drawn over the
  // buttons or the edge of the menu.
  const ClipScope inside(g, cells.view().x, cells.view().y, cells.view().w + 1, cells.view().h);
  const auto place = cells.row(cells.selected());
  g.setColor(Paint::lightColor);
  g.drawRect(place.x + inset, place.y + inset, place.w - 3 * inset, place.h - 3 * inset);
}

void paintEmojis(mGraphics& g) {
  auto& cells = emojiGrid().placed();
  cells.paint(g, [&](int i, const Area& place) {
    constexpr int middle = emojiCell / 2;
    PaintEmoji(g, GetEmojis()[std::size_t(i)], place.x + middle, place.y + middle, emojiPicture);
  });
  paintChosen(g, cells, 1);
}

void paintItems(mGraphics& g) {
  constexpr std::array<const char*, 3> lists{"Hành trang", "Rương đồ", "Trang bị"};
  // Both arrays are indexed by ItemList, so they must keep the order bag, box, worn items.
  constexpr std::array<const char*, 3> empty{"Chưa có dữ liệu", "Đang tải rương đồ", "Chưa có trang bị"};
  const int list = tab<State>().list;
  for (int i = 0; i < 3; i++) {
    const auto place = listArea(i);
    FillBox(g, place, i == list ? Paint::panelColor : Paint::darkColor, Paint::boxBorder);
    write(g, lists[std::size_t(i)], place.x + place.w / 2, place.y + 3);
  }
  const auto items = listedItems();
  const auto grid = itemGrid(int(items.size()));
  // A bag with slots but nothing in them is not empty in this sense and is painted as empty cells.
  if (items.empty())
    return write(g, empty[std::size_t(list)], grid.room.x + grid.room.w / 2, grid.room.y + grid.room.h / 2 - 6);
  auto& cells = grid.placed();
  cells.paint(g, [&](int i, const Area& place) {
    const int x = place.x, y = place.y;
    GameScr::paintEmptyCell(g, x, y);
    // The cells that only fill up the two rows have no item behind them.
    const auto item = i < int(items.size()) ? items[std::size_t(i)] : nullptr;
    if (item && item->template_) GameScr::paintItemCell(g, item, x, y);
    if (item && item->quantity > 1)
      mFont::style17->drawString(g, text(item->quantity), x + grid.cell, y + grid.cell - mFont::style17->getHeight(),
                                 mFont::RIGHT);
  });
  paintChosen(g, cells, 0);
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

// The flag can outlast the window, so it counts only while the messages window is open.
bool isOpen() { return GameScr::getIsTinNhanPanel() && tab<State>().isOpen; }
const MessageOverlays rows{{MessageOverlays::Menu, "plus menu", isOpen, paint, handle}};
}  // namespace

namespace TinNhan {
void TogglePlusMenu(bool byKey) {
  auto& s = tab<State>();
  s.isOpen = !s.isOpen;
  // Must be set before toTop(), which decides by it whether a cell stays marked.
  s.isOpenedByKey = byKey;
  s.toTop();
}
void ClosePlusMenu() {
  if (tab<State>().isOpen) TogglePlusMenu(false);
}
// Returns true only if it has closed a menu that had the keys, and then gives them back to the
// text field. A menu opened by mouse is left open because it doesn't take the keys from the field.
bool ClosePlusMenuToType() {
  // A dialog or a popup menu on top has the keys first, so the plus menu stays as it is below
  // them.
  if (!isOpen() || !tab<State>().isOpenedByKey || GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing)
    return false;
  ClosePlusMenu();
  GetTextField().setFocus(true);
  return true;
}
}  // namespace TinNhan
