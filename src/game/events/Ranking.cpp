/*
 * Shows ranking tables chosen by tab and sub-tab, one page of rows at a time. Opening the panel
 * sets default tabs and asks for the configuration; its reply replaces the tabs and requests the
 * first table, and choosing another tab requests the next. A reply need not name its table, so
 * requests wait in a queue, each reply takes the oldest, and a table the player no longer wants is
 * dropped. The page number is not stored but derived from the scroll offset of the shared row
 * list.
 */
#include "game/events/Ranking.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <utility>

#include "base/guard.h"
#include "base/text.h"
#include "game/events/ranking_page.h"
#include "game/people/person_commands.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "world/characters/Char.h"

namespace {
using namespace GameScr;
constexpr int rowHeight = 24, mostRowsAtOnce = 7, leastColumns = 3;
constexpr int headHeight = 36, heightWithoutRows = 64;
constexpr int replyTimeoutMs = 15000;

// What was chosen when the request was sent, to be compared with the choice at the time of the
// reply.
struct Request {
  int openCount, tab, subTab;
  std::int64_t timeoutAt;
};

struct State {
  panel::Tabs tabs;
  panel::TabColumn column;
  std::optional<RankingPage> page;  // empty until the reply; has no columns if the reply was damaged
  std::vector<Request> requests;    // requests without a reply; the server answers them in this order
  int openCount = 0;  // how often the panel was opened; each request notes it, so that late replies can be ignored
};
State& state() { return tab<State>(); }

// In each entry of rankingTabs the first text names the tab and the rest are its sub-tabs. These
// serve until the server sends its own.
panel::Tabs defaultTabs() {
  panel::Tabs tabs(mResources::rankingTabs.size());
  for (int i = 0; i < tabs.size(); i++) {
    const auto& names = mResources::rankingTabs[i];
    tabs[i] = {names[0], {names.begin() + 1, names.end()}};
  }
  return tabs;
}

// ---- Pages
int rowCount() { return state().page ? int(state().page->rows.size()) : 0; }
// A popup height of 220 gives (220 - 64) / 24 = 6 rows. The lower limit of 1 keeps the divisions
// by this value valid.
int rowsPerPage() { return std::clamp((getPopupHeight() - heightWithoutRows) / rowHeight, 1, mostRowsAtOnce); }
// Rounds up: 13 rows at 6 per page make (12 + 6) / 6 = 3 pages. An empty table still counts as one
// page.
int pageCount() { return std::max(1, (rowCount() - 1 + rowsPerPage()) / rowsPerPage()); }
int pageHeight() { return rowsPerPage() * rowHeight; }
int shownPage() {
  // Rounds up, because the last page may be too short to scroll to its own start. With 13 rows at
  // 6 per page, the end of the list is at offset 312 - 144 = 168, and (168 + 143) / 144 = 2 is
  // indeed the last page, counted from 0.
  const int page = (panel::rows().offset() + pageHeight() - 1) / pageHeight();
  return std::clamp(page, 0, pageCount() - 1);
}

void showFromTop() {
  panel::rows().toTop();
  panel::rows().select(-1);
}

void scrollToPage(int page) { panel::rows().jumpTo(page * rowsPerPage()); }

// Returns false beyond the first or last page. The selection is dropped, as the selected row would
// be out of view.
bool turnPage(int by) {
  const int page = shownPage() + by;
  if (page < 0 || page >= pageCount()) return false;
  scrollToPage(page);
  panel::rows().select(-1);
  Sound::click();
  return true;
}

void requestPage() {
  auto& s = state();
  // The tabs may just have been replaced by a shorter list, so the choice is corrected before it
  // is noted and sent.
  s.column.keepWithin(s.tabs);
  s.page.reset();
  showFromTop();
  s.requests.push_back({s.openCount, s.column.tab, s.column.subTab, mSystem::currentTimeMillis() + replyTimeoutMs});
  Service::GetCurrent()->requestRankingPage(s.column.tab, s.column.subTab);
}

// ---- Messages of the server
void readTabs(myReader& in) {
  panel::Tabs tabs(in.readUnsignedByte());
  for (auto& tab : tabs) {
    tab.name = in.readUTF();
    if (tab.name.empty()) tab.name = "BXH";
    tab.subTabs = Array<std::string>(in.readUnsignedByte());
    for (auto& name : tab.subTabs) name = in.readUTF();
    if (tab.subTabs.size() == 1) tab.subTabs = {};  // a single sub-tab leaves nothing to choose
  }
  // An empty list keeps the present tabs and requests nothing.
  if (tabs.empty()) return;
  state().tabs = tabs;
  requestPage();
}

// A page that names its tab is judged by that alone. Otherwise the request it answers must come
// from this opening of the panel and match the present choice. With no request left to compare,
// the page is accepted.
bool isWanted(const RankingPage& page, const std::optional<Request>& request) {
  const auto& s = state();
  if (page.tab >= 0) return page.tab == s.column.tab && page.subTab == s.column.subTab;
  return !request ||
         (request->openCount == s.openCount && request->tab == s.column.tab && request->subTab == s.column.subTab);
}

std::optional<Request> takeRequest() {
  auto& requests = state().requests;
  // Expired requests go first. If one was never answered and stayed in front, every later reply
  // would be matched with the request before its own.
  std::erase_if(requests, [](auto& r) { return r.timeoutAt < mSystem::currentTimeMillis(); });
  if (requests.empty()) return {};
  const auto oldest = requests.front();
  requests.erase(requests.begin());
  return oldest;
}

void readPage(myReader& in) {
  auto& s = state();
  const auto request = takeRequest();  // even if the panel is closed: each reply belongs to the oldest request
  if (!getIsRankingPanel()) return;

  RankingPage page;  // stays empty if the message is damaged
  guard("ranking", [&] { page = RankingPage::read(in); });
  if (!isWanted(page, request)) return;
  for (auto& row : page.rows) row.isOwn = row.name == Char::ownChar()->name;
  s.page = std::move(page);
  showFromTop();
}

void onMessage(Message& m) {
  const int kind = m.reader().readByte();
  // Tabs matter only to an open panel, but a page is always passed on, because it must take its
  // request out of the queue.
  if (kind == 0 && getIsRankingPanel()) readTabs(m.reader());
  if (kind == 1) readPage(m.reader());
}

// ---- Painting
Area tableArea() {
  const auto page = panel::TabColumn::page();
  return {page.x + 3, panel::popupArea().y + headHeight, page.w - 6,
          std::min(pageHeight(), panel::popupArea().h - heightWithoutRows)};
}
Area arrowArea(int direction) {
  const auto table = tableArea();
  // The arrows are centred 64 to either side of the table's middle, 18 being half their width.
  // With the middle at 200 they start at 118 and 246.
  return {table.x + table.w / 2 + direction * 64 - 18, panel::popupArea().y + panel::popupArea().h - 22, 36, 20};
}

void paintArrow(mGraphics& g, int direction) {
  const auto place = arrowArea(direction);
  const int page = shownPage() + direction;
  const bool canTurn = page >= 0 && page < pageCount();
  const auto look = canTurn ? panel::Look::Normal : panel::Look::Faint;
  panel::paintButton(g, place, direction < 0 ? "<" : ">", look);
}

// Painting and choosing both get the list here, so that it has the present area and row count
// before it is used.
panel::RowList& placedRows() {
  panel::rows().place(tableArea(), rowCount(), rowHeight);
  return panel::rows();
}

void paintRows(mGraphics& g, const RankingPage& page) {
  const auto table = tableArea();
  const int tab = state().column.tab, subTab = state().column.subTab;
  paintRankingHead(g, page, tab, subTab, {table.x, table.y - 19, table.w, rowHeight});
  g.setColor(Paint::listBackColor);
  g.fillRect(table.x - 2, table.y - 2, table.w + 4, table.h + 4);
  if (page.rows.empty()) return panel::paintHint(g, table, mResources::noInformation);

  auto& rows = placedRows();
  rows.paint(g, [&](int row, const Area& all) {
    const Area place{all.x + 2, all.y + 2, all.w - 4, all.h - 4};
    panel::paintRowBox(g, place, row == rows.selected());
    // The selected row already has its own look, so the mark of the own row is left out there.
    if (page.rows[std::size_t(row)].isOwn && row != rows.selected()) {
      g.setColor(Paint::markedBorder);
      g.drawRect(place.x, place.y, place.w, place.h);
    }
    paintRankingRow(g, page, row, tab, subTab, place);
  });
}

void paint(mGraphics& g) {
  auto& s = state();
  panel::paintFrame(g, mResources::rankings);
  s.column.paint(g, s.tabs);
  if (s.page && int(s.page->columns.size()) >= leastColumns) paintRows(g, *s.page);
  else panel::paintHint(g, tableArea(), mResources::pleaseWait);
  const auto table = tableArea();
  mFont::style7->drawString(g, text(shownPage() + 1, "/", pageCount()), table.x + table.w / 2, arrowArea(-1).y + 4,
                            mFont::CENTER);
  for (int direction : {-1, 1}) paintArrow(g, direction);
}

// ---- Choosing
// Opens the information about the selected player. Does nothing for a clan, because the server has no such information
// about clans.
void openSelected() {
  // Without a page rowCount() is 0, so the range check also ensures that the page exists before it
  // is read.
  const int row = panel::rows().selected();
  if (state().column.tab != Clans && row >= 0 && row < rowCount())
    person::openPlayerPanel(state().page->rows[std::size_t(row)].name);
}

bool tapArrows() {
  for (int direction : {-1, 1}) {
    if (!arrowArea(direction).isTapped()) continue;
    GameCanvas::clearPointer();
    turnPage(direction);
    return true;
  }
  return false;
}

void chooseRow() {
  auto& rows = placedRows();
  // The old selection is read before choose() can change it; a difference means that the page with
  // the newly selected row must be brought into view.
  const int before = rows.selected(), tapped = rows.choose();
  if (tapped >= 0 || keys::takeFire()) return openSelected();
  if (rows.selected() != before) scrollToPage(rows.selected() / rowsPerPage());
}

void handle() {
  auto& s = state();
  // A tap on an arrow ends the step, so it can't choose a row as well.
  if (tapArrows()) return;
  if (keys::take(Key::A)) turnPage(-1);
  if (keys::take(Key::D)) turnPage(1);
  // A new request clears the page, so rowCount() is 0 below and no row of the old table can be
  // chosen.
  if (s.column.update(s.tabs)) requestPage();
  if (rowCount() > 0) chooseRow();
}

const Incoming incoming({{Cmd::Rankings, onMessage}, {Cmd::OldRanking, onMessage}});
const Panel ranking{{.tag = "ranking", .width = 390, .height = 220, .paint = paint, .handle = handle}};
// Requests of a lost connection get no reply. Left in the queue, they would be matched with the
// replies of the next connection.
const At connectionEnded(Moment::ConnectionEnded, "ranking", [] { state().requests.clear(); });
}  // namespace

bool GameScr::getIsRankingPanel() { return ranking.isOpen(); }

void Ranking::Open() {
  ranking.open();
  auto& s = state();
  // Makes replies to requests of an earlier opening recognizable, even if the same tab is chosen
  // again.
  s.openCount++;
  s.tabs = defaultTabs();
  s.column.reset();
  s.page.reset();
  showFromTop();
  // Only the tabs are requested here; readTabs() requests the table once they have arrived.
  Service::GetCurrent()->requestRankingConfig();
}
