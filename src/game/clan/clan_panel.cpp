/*
 * Runs the frame around the clan's tabs: it paints the row of tabs and hands painting, soft keys
 * and input to the functions of the shown one. A change of tab goes through showTab(), which
 * resets focus, selection and scrolling, asks the server for what the tab needs and then refreshes
 * the soft keys. News from the server comes back through onChanged() and onMembersChanged(), which
 * do nothing while the panel is closed. Focus 0 means the row of tabs, and higher numbers are
 * parts inside a tab; chooseRow() and isChosen() rely on this.
 */
#include "game/clan/clan_panel.h"

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "game/clan/ClanList.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/soft_keys.h"
#include "platform/Sound.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/Clan.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/direction_keys.h"
#include "world/characters/Char.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
// The order must match clan::TabIndex and the captions in mResources::clanTabs, because one number
// indexes all three.
constexpr const clan::Tab* tabs[] = {&clan::information, &clan::members, &clan::storage, &clan::log, &clan::beasts};
constexpr int tabCount = std::size(tabs);

struct State {
  bool areMembersRequested = false;
};

const clan::Tab& shownTab() { return *tabs[std::clamp(getPanelTab(), 0, tabCount - 1)]; }

void requestContent(int tab, bool isOpening) {
  const auto service = Service::GetCurrent();
  const auto own = Char::getClan();
  // The exchange sets the flag and yields its old value, so the members are requested on the first
  // visit only, until open() or onMembersChanged() clears it. It stands after the test of the tab,
  // so other tabs leave the flag alone.
  if (tab == clan::Members && !std::exchange(::tab<State>().areMembersRequested, true)) {
    panel::beginLoadingRows();
    service->requestClanMembers();
  }
  if (tab == clan::Log) {
    panel::beginLoadingRows();
    service->requestClanLog();
  }
  // One request serves both beasts and storage. For the storage it is sent when the panel opens or
  // while the clan's items are still empty; the beasts are requested on each visit.
  const bool needsStorage = isOpening || (own && own->items.empty());
  if (tab == clan::Beasts || (tab == clan::Storage && needsStorage)) service->requestClanGuardians();
}

void showTab(int tab, int focus, bool isOpening = false) {
  setPanelTab(tab);
  setPanelFocus(focus);
  setItemSelect(0);
  setIsItemInfoOpen(false);
  panel::showRowsFromTop();
  getPanelScroll().clear();
  getDetailScroll().clear();
  requestContent(tab, isOpening);
  clan::refreshKeys();
}

// ---- The row of tabs
bool tapTabs() {
  // True means that the tap is used up, even if it hit the shown tab or the strip beside the tabs,
  // so that handle() doesn't pass it on.
  if (!titleStrip().isTapped()) return false;
  const int tapped = tappedPanelTab(tabCount);
  GameCanvas::clearPointer();
  if (tapped < 0 || tapped == getPanelTab()) return true;
  showTab(tapped, 1);
  Sound::click();
  return true;
}

// With three skills open, index 3 is selected, the first locked one. With all five open, the clamp
// stops at 4, the last.
void enterTab() {
  const auto own = Char::getClan();
  if (!own) return;
  setPanelFocus(1);
  panel::rows().select(0);
  // In the first tab, select the skill that can be opened next.
  setItemSelect(getPanelTab() == clan::Information ? std::clamp(own->openSlots, 0, 4) : 0);
  clan::refreshKeys();
}

void moveAlongTabs() {
  if (keys::takeDown()) return enterTab();
  const int step = int(keys::takeRight()) - int(keys::takeLeft());
  // Adding tabCount keeps the number positive: left from tab 0 gives (0 - 1 + 5) % 5 = 4. The
  // focus stays 0, so the next key goes on along the tabs.
  if (step != 0) showTab((getPanelTab() + step + tabCount) % tabCount, 0);
}

void handle() {
  if (tapTabs()) return;
  if (getPanelFocus() == 0) moveAlongTabs();
  shownTab().handle();
}

void paint(mGraphics& g) {
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  const std::vector<std::string_view> names(mResources::clanTabs.begin(), mResources::clanTabs.end());
  paintPanelTabs(g, names, getPanelTab());
  shownTab().paint(g);
}

const Panel clanPanel{{.tag = "clan", .width = 430, .height = 200, .paint = paint, .handle = handle, .setKeys = [] {
                         shownTab().updateKeys();
                       }}};
}  // namespace

bool GameScr::getIsClanPanel() { return clanPanel.isOpen(); }

namespace clan {
void open(int tab) {
  clanPanel.open();
  ::tab<State>() = {};
  Service::GetCurrent()->requestClanInfo();
  // Needs the state cleared just before, or a request for members from an earlier opening would
  // suppress this one.
  showTab(tab, 1, true);
}

void refreshKeys() { updateSoftKeys(); }

void onChanged() {
  if (!getIsClanPanel()) return;
  panel::endLoadingRows();
  refreshKeys();
}

void onMembersChanged() {
  if (!getIsClanPanel()) return;
  // Without a clan name, the player's character no longer belongs to a clan, and the panel has
  // nothing to show.
  if (Char::ownChar()->clanName.empty()) return closeAllPanels();
  ::tab<State>().areMembersRequested = false;
  // The flag is cleared by now, so this asks again. In another tab, the request waits until the
  // members are shown.
  if (getPanelTab() == Members) requestContent(Members, false);
  refreshKeys();
}

void chooseRow(int focus) {
  auto& rows = panel::rows();
  // takeUp() comes last so that the key is taken only on the first row or without a selection;
  // elsewhere it is left for rows.choose(). Once the focus has moved, the next line handles taps
  // only.
  if (getPanelFocus() == focus && rows.selected() <= 0 && keys::takeUp()) setPanelFocus(focus - 1);
  const int tapped = getPanelFocus() == focus ? rows.choose(panel::RowList::GoRound) : rows.update();
  if (tapped < 0) return;
  setPanelFocus(focus);
  rows.select(tapped);
}

bool isChosen(int row) { return getPanelFocus() > 0 && row == panel::rows().selected(); }

bool isOfficer() { return ClanRole::isOfficer(Char::ownChar()->clanRole); }

std::string roleName(int role) {
  const auto& names = mResources::clanRoles;
  // The names run from the leader downwards, so the leader gets index 0 and the office below index
  // 1. Roles outside the range get the last name.
  return names[role >= ClanRole::elite && role <= ClanRole::leader ? ClanRole::leader - role : names.size() - 1];
}
}  // namespace clan

void GameScr::openClanPanel() { clan::open(clan::Information); }

void GameScr::openClanMenu() {
  if (Char::ownChar()->clanName.empty()) return ClanList::openClans();
  MyVector<Command> entries;
  // The index is captured by value because the entry runs after the loop has ended.
  for (int i = 0; i < tabCount; i++) entries.addElement(make<Command>(mResources::clanTabs[i], [i] { clan::open(i); }));
  GameCanvas::getMenu()->startAt(entries);
}
