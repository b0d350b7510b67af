/*
 * Runs the character panel: it keeps the registered tabs, paints the tab row, and passes painting,
 * soft keys and input on to the shown tab. Tabs enter the registry through the CharTab
 * constructor, and findCharTab() turns the number in getPanelTab() into their functions. Focus 0
 * means the tab row and focus 1 a cell. Change the selection through selectCharCell(), which keeps
 * focus, cell, details and soft keys in step. The viewed character must be set before
 * showCharTab(), because the tabs and their keys depend on it.
 */
#include "game/character/char_panel.h"

#include <algorithm>
#include <map>
#include <string_view>

#include "game/character/UiNotice.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/pinned_panel.h"
#include "panel/soft_keys.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/direction_keys.h"
#include "ui/pieces.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;

struct Viewed {
  enum { endsWithCharacter };
  Ref<Char> character;
};

// A static inside the function is created at the first call. The rows are constants in other
// source files, whose order of initialization isn't fixed, so a global map might not exist yet
// when the first tab registers.
auto& registeredTabs() {
  static std::map<int, CharTab::Row> all;
  return all;
}

const CharTab::Row* shownTab() { return findCharTab(getPanelTab()); }

// Returns true for any tap on the title strip, even on the current tab or beside the tabs, so that
// the tab's content doesn't get this tap as well.
bool tapTabs() {
  if (!titleStrip().isTapped()) return false;
  const auto tabs = shownCharTabs();
  const int tapped = tappedPanelTab(int(tabs.size()));
  if (tapped >= 0 && tabs[std::size_t(tapped)] != getPanelTab()) {
    showCharTab(tabs[std::size_t(tapped)]);
    Sound::click();
  }
  GameCanvas::clearPointer();
  return true;
}

void moveAlongTabs() {
  if (keys::takeDown()) return selectCharCell(0);
  const int step = int(keys::takeRight()) - int(keys::takeLeft());
  if (step == 0) return;
  const auto tabs = shownCharTabs();
  const int count = int(tabs.size()), at = int(std::ranges::find(tabs, getPanelTab()) - tabs.begin());
  // Adding count keeps the left operand from being negative, so the row wraps around. With 4 tabs,
  // left from tab 0 gives (0 - 1 + 4) % 4 = 3, and right from tab 3 gives 8 % 4 = 0.
  showCharTab(tabs.at(std::size_t((at + step + count) % count)));
}

void handle() {
  if (!getViewedChar()) return;
  if (tapTabs()) return;
  if (getPanelFocus() == 0) moveAlongTabs();
  if (const auto tab = shownTab()) tab->handle();
}

void paintTabs(mGraphics& g) {
  const auto tabs = shownCharTabs();
  std::vector<std::string_view> names;
  for (int tab : tabs) names.push_back(mResources::characterTabs[tab]);
  paintPanelTabs(g, names, int(std::ranges::find(tabs, getPanelTab()) - tabs.begin()));
  // The dot is painted at position 0, so the bag must really be the first tab. The row for another
  // player has no bag and gets no dot.
  const bool hasBag = !tabs.empty() && tabs.front() == CharTab::Bag;
  if (hasBag && UiNotice::hasNotice()) hud::paintNoticeDot(g, panelTabArea(0, int(tabs.size())), false);
}

void paint(mGraphics& g) {
  const auto tab = shownTab();
  if (!tab) return;
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  paintTabs(g);
  tab->paint(g);
}

void setKeys() {
  if (const auto tab = shownTab()) tab->updateKeys();
}

// Requests the details of what another player wears.
bool requestWorn(const Item& item) {
  constexpr int firstMountSlot = 40;  // in the request, the slots of a mount begin here
  const auto viewed = getViewedChar();
  if (!viewed || isOwnCharShown()) return false;
  // Worn items and mount items both count from a low index, so the offset tells them apart: index
  // 2 is requested as 2 for a worn item and as 42 for a mount item.
  const int slot = item.index + (item.uiKind == Item::MOUNT ? firstMountSlot : 0);
  Service::GetCurrent()->requestItemPlayer(viewed->charId, slot);
  return true;
}

const Panel characterPanel{{.tag = "character",
                            .width = 390,
                            .height = 220,
                            .freeHeight = 0,
                            .canPin = isOwnCharShown,
                            // After a reconnect, the own character is a new object.
                            .reopening = [] { setViewedChar(Char::ownChar()); },
                            .paint = paint,
                            .handle = handle,
                            .setKeys = setKeys,
                            .requestDetails = requestWorn}};
}  // namespace

CharTab::CharTab(std::initializer_list<Row> rows) {
  // The map copies the row, so the initializer list needn't outlive the call. If an index is
  // registered twice, emplace() keeps the first row.
  for (auto& row : rows) registeredTabs().emplace(row.index, row);
}

namespace GameScr {
bool getIsCharPanel() { return characterPanel.isOpen(); }
Ref<Char> getViewedChar() { return tab<Viewed>().character; }
void setViewedChar(Ref<Char> c) { tab<Viewed>().character = std::move(c); }

// Potential (2) is in neither list, as it is reached through the menu of the beast tab. Without a
// viewed character, the own tabs are listed.
std::span<const int> getCharPanelTabs() {
  static constexpr int ownTabs[] = {0, 1, 3, 4, 5, 6}, otherTabs[] = {3, 4, 5, 6};
  return !getViewedChar() || isOwnCharShown() ? std::span<const int>(ownTabs) : otherTabs;
}

std::vector<int> shownCharTabs() {
  std::vector<int> tabs;
  for (int tab : getCharPanelTabs())
    if (registeredTabs().contains(tab)) tabs.push_back(tab);
  return tabs;
}

// The pointer stays valid when more tabs register, because a std::map doesn't move its entries.
const CharTab::Row* findCharTab(int index) {
  const auto row = registeredTabs().find(index);
  return row == registeredTabs().end() ? nullptr : &row->second;
}

void paintSlotName(mGraphics& g, int slot, const Area& place) {
  constexpr float lineHeight = 10, rim = 2;  // lines close together, so that two fit into a cell
  const auto& lines = mResources::slotNames[slot];
  const auto count = float(std::ranges::count_if(lines, [](auto& line) { return !line.empty(); }));
  // In a place 20 high, the pitch is min(10, 9) = 9. Two lines then start at the top edge, and a
  // single line starts 4.5 lower, which centres it.
  const float pitch = std::min(lineHeight, (float(place.h) - rim) / 2);
  float y = float(place.y) + (float(place.h) - count * pitch - rim) / 2;
  for (auto& line : lines) {
    Paint::faintFont()->drawStringInBox(g, line, float(place.x) + rim, y, float(place.w) - 2 * rim, pitch + rim);
    y += pitch;
  }
}

// Compares the ids, not the objects, so another object for the same character also counts as the
// own one.
bool isOwnCharShown() {
  const auto viewed = getViewedChar();
  return viewed && viewed->charId == Char::ownChar()->charId;
}

void openOwnCharPanelAt(int tab) {
  characterPanel.open();
  forgetPinnedPanel();
  setViewedChar(Char::ownChar());
  showCharTab(tab);
}

// Keeps the viewed character, so the caller must have set it. If the panel is already open, only
// the tab changes.
void openViewedCharPanel() {
  if (!characterPanel.isOpen()) characterPanel.open();
  showCharTab(CharTab::Information);
}

void openOwnCharPanel() { openOwnCharPanelAt(CharTab::Bag); }

void openOwnCharPanelFromMenu() {
  GameCanvas::getMenu()->isShowing = false;
  openOwnCharPanel();
}

void showCharTab(int tab) {
  setPanelTab(tab);
  showBeastItems();
  getPanelScroll().clear();
  getDetailScroll().clear();
  panel::showRowsFromTop();
  // Must follow the change of tab and the reset of the beast page, because it also updates the
  // soft keys, which depend on both.
  selectCharCell(-1);
  if (tab == CharTab::Information && isOwnCharShown()) Service::GetCurrent()->requestPlayerInfo(Char::ownChar()->name);
}

void selectCharCell(int cell) {
  setPanelFocus(cell >= 0 ? 1 : 0);
  setItemSelect(cell);
  setIsItemInfoOpen(false);
  // Comes last, since the tabs choose their commands by the focus and the selected cell.
  updateSoftKeys();
}

// Left and right wrap around the whole list; down stays put if there is no cell below. With 10
// cells in 4 columns, down from 5 gives 9, but down from 6 changes nothing. Up from the first row
// gives -1, which returns to the tab row.
bool moveCharCell(int count, int columns) {
  const int cell = getItemSelect();
  if (getPanelFocus() == 0 || count <= 0) return false;
  int next = cell;
  if (keys::takeLeft()) next = cell > 0 ? cell - 1 : count - 1;
  else if (keys::takeRight()) next = cell + 1 < count ? cell + 1 : 0;
  else if (keys::takeDown()) next = cell + columns < count ? cell + columns : cell;
  else if (keys::takeUp()) next = std::max(cell - columns, -1);
  if (next == cell) return false;
  selectCharCell(next);
  return true;
}
}  // namespace GameScr
