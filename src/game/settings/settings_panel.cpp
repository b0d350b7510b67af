// The frame of the settings panel, its row of tabs and the scrolled view. The rows are in rows.cpp.
#include <algorithm>
#include <vector>

#include "game/settings/rows.h"
#include "game/settings/settings.h"
#include "game/shop/open_shop.h"
#include "panel/Panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/pinned_panel.h"
#include "panel/soft_keys.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/direction_keys.h"
#include "ui/scroll_bar.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
constexpr int viewTop = 33, viewBottom = 24, contentTop = 8;
constexpr int roomForTabs = 300;  // in a narrower panel only the selected tab is shown, between arrows

std::vector<int> shownTabs() {
  std::vector<int> tabs;
  for (int tab = 0; tab < Settings::tabCount; tab++)
    if (settings::hasRows(tab)) tabs.push_back(tab);
  return tabs;
}

int indexOfShown(const std::vector<int>& tabs) {
  return int(std::ranges::find(tabs, getSettingsTab()) - tabs.begin()) % int(tabs.size());
}

struct ScrollBarState {
  bool isHeld = false;
};

bool areTabsShown() { return getPopupWidth() >= roomForTabs; }

// ---- Painting
void paintTabs(mGraphics& g) {
  const auto tabs = shownTabs();
  if (!areTabsShown()) return paintPanelTitle(g, mResources::settingsTabs[getSettingsTab()], tabs.size() > 1);
  std::vector<std::string_view> captions;
  for (int tab : tabs) captions.push_back(mResources::settingsTabs[tab]);
  paintPanelTabs(g, captions, indexOfShown(tabs));
}

void paintContent(mGraphics& g) {
  const int x = getPopupX() + 7, y = getPopupY() + viewTop - 1, w = getPopupWidth() - 14,
            h = getPopupHeight() - viewTop - viewBottom + 2;
  g.setColor(Paint::darkColor);
  g.fillRect(x, y, w, h);
  g.setColor(Paint::lineColor);
  g.drawRect(x, y, w, h);

  const int rows = settings::countLines();
  auto& scroll = getPanelScroll();
  scroll.setStyle(rows, settingsRowHeight, x + 1, y + 1, w - 2 - scrollBarWidth, h - 2);
  scroll.maxY = std::max(0, contentTop + rows * settingsRowHeight - scroll.viewH);
  scroll.setClip(g);
  settings::paintRows(g);
  GameCanvas::resetTranslateClip(g);
  paintScrollBar(g, scroll);
}

void paint(mGraphics& g) {
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  paintTabs(g);
  paintContent(g);
  Paint::paintShrunkToFit(g, mFont::style15, settings::hint(), getPopupX() + getPopupWidth() / 2,
                          getPopupY() + getPopupHeight() - 17, getPopupWidth() - 12);
}

// ---- Choosing a tab
void showTab(int tab) {
  setSettingsTab(tab);
  setListSelect(0);
  getPanelScroll().clear();
  getPanelScroll().resetTouch();
  updateSoftKeys();
}

void showTabAt(const std::vector<int>& tabs, int place) {
  const int count = int(tabs.size());
  if (const int tab = tabs.at(std::size_t((place + count) % count)); tab != getSettingsTab()) {
    showTab(tab);
    Sound::click();
  }
}

bool tapTabs() {
  if (!titleStrip().isTapped()) return false;
  const auto tabs = shownTabs();
  const int before = indexOfShown(tabs), isRight = GameCanvas::px() > getPopupX() + getPopupWidth() / 2;
  const int tapped = areTabsShown() ? tappedPanelTab(int(tabs.size())) : before + (isRight ? 1 : -1);
  if (!areTabsShown() || tapped >= 0) showTabAt(tabs, tapped);
  setPanelFocus(0);
  GameCanvas::clearPointer();
  return true;
}

void moveAlongTabs() {
  if (keys::takeDown()) {
    setPanelFocus(1);
    setListSelect(0);
    return;
  }
  const int turn = int(keys::takeRight()) - int(keys::takeLeft());
  const auto tabs = shownTabs();
  if (turn != 0) showTabAt(tabs, indexOfShown(tabs) + turn);
}

void handle() {
  if (tapTabs()) return;
  if (handleScrollBar(getPanelScroll(), tab<ScrollBarState>().isHeld)) return;
  if (getPanelFocus() == 0) moveAlongTabs();
  if (settings::handleRows()) return;
  getPanelScroll().updateKey();
}

const Panel settingsPanel{
    {.tag = "settings", .freeHeight = 0, .canPin = [] { return true; }, .paint = paint, .handle = handle}};

void open() {
  settingsPanel.open(std::clamp(GameCanvas::width - 12, 126, 620), std::clamp(GameCanvas::height - 12, 160, 330));
  forgetPinnedPanel();
  setPanelFocus(1);
  setListSelect(0);
}
const PanelNumber number{ShopId::settings, open};
}  // namespace

namespace GameScr {
bool getIsSettingsPanel() { return settingsPanel.isOpen(); }
int getSettingsTop() { return getPopupY() + viewTop + contentTop; }

void openSettings(Settings::Tab tab) {
  openShop(ShopId::settings);
  showTab(tab);
}
}  // namespace GameScr
