// An overlay with the player's gift codes, page by page. Each code has its rewards and a button to take them. Only one
// request is sent at a time. A reply carries the number of its request, so that a late reply to an older request is
// ignored.
#include "game/events/gift_codes.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

#include "base/guard.h"
#include "base/text.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "platform/bilingual.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/pieces.h"

namespace {
constexpr int listRequest = 32001, claimRequest = 32002;
// A page must hold as many rows at the server as here, because replaceRows and take convert
// between a row's index and its page with this number.
constexpr int protocol = 2, pageRows = 6, mostRewards = 259;
constexpr int rowGap = 7, titleHeight = 23;

struct Reward {
  int item = 0, icon = 0;  // an item below 0 is money
  std::int64_t quantity = 0;
  std::string about, expiry;
};
// The text of the button comes from the server; whether it can be pressed depends on the status.
struct Row {
  std::string code, button;
  int status = 0;  // 0: can be taken
  std::vector<Reward> rewards;
};
struct Page {
  std::string message;
  bool isOk = false, hasMore = false;
  int number = 0;
  std::vector<Row> rows;
};

// The rows of all loaded pages are kept in one list, page after page from 0. A row's place in it
// therefore tells its page.
struct State {
  panel::AwaitedReply reply;
  int sequence = 0, askedPage = 0;  // number and page of the last request
  bool isClaim = false, isError = false, hasMore = false;
  int page = 0;  // the last page that was loaded
  std::vector<Row> rows;
  std::string message;
};
State& state() { return tab<State>(); }

// Without a code this loads a page; with one it claims that code, and the page tells which rows
// the reply will replace.
void sendRequest(int page, const std::string& code = "") {
  auto& s = state();
  // Must come before any change: a new sequence number here would make the awaited reply look
  // outdated.
  if (s.reply.isAwaited()) return;
  // Starts again at 1 instead of overflowing, which would be undefined for an int.
  s.sequence = s.sequence == std::numeric_limits<int>::max() ? 1 : s.sequence + 1;
  s.askedPage = page;
  s.isClaim = !code.empty();
  s.isError = false;
  s.reply.await();
  s.message = s.isClaim ? bilingual("Đang nhận quà...", "Taking the gift...")
                        : bilingual("Đang tải giftcode...", "Loading the gift codes...");
  // Loading the first page as request 7 sends "7|0". Claiming the code ABC on page 2 as request 8
  // sends "8|2|ABC".
  const auto request = text(s.sequence, "|", page);
  Service::GetCurrent()->requestPanelAction(s.isClaim ? claimRequest : listRequest,
                                            s.isClaim ? text(request, "|", code) : request, 0);
}

// ---- The reply
constexpr std::string_view expiryLabel = "Hạn từ lúc nhận: ";

// "48 giờ" becomes "2 ngày": whole days, rounded up. Empty if the text isn't a time.
std::optional<std::string> inDays(std::string_view time) {
  // Each unit with how many of it make a day. The leading space belongs to the ending that is cut
  // off before the number is read.
  constexpr std::pair<std::string_view, int> units[] = {{" ngày", 1}, {" giờ", 24}, {" phút", 1440}, {" giây", 86400}};
  for (const auto& [unit, inADay] : units) {
    if (!time.ends_with(unit)) continue;
    const auto count = number(time.substr(0, time.size() - unit.size()));
    if (!count) return std::nullopt;
    // Rounds up without fractions: 48 hours give 47 / 24 + 1 = 2 days, and 49 hours give 48 / 24 +
    // 1 = 3.
    return *count < 1 ? bilingual("Hết hạn", "expired") : text((*count - 1) / inADay + 1, bilingual(" ngày", "d"));
  }
  return std::nullopt;
}

Reward readReward(myReader& in) {
  Reward r;
  r.item = in.readInt();
  r.icon = in.readInt();
  r.quantity = in.readLong();
  // Has to be read although it isn't used, or the description would be read from the wrong place.
  in.readUTF();  // the name, which is also in the description
  for (auto& line : split(in.readUTF(), "\n")) {
    const auto days = line.starts_with(expiryLabel) ? inDays(trim(line.substr(expiryLabel.size()))) : std::nullopt;
    // Money gets no expiry below its icon, but the line in its description is still changed to
    // days.
    if (days && r.item >= 0) r.expiry = *days;
    // Puts the lines together again, with the time of expiry in days. A line whose time can't be
    // understood stays as it came. Empty lines at the beginning vanish, because the text is still
    // empty after them.
    r.about +=
        text(r.about.empty() ? "" : "\n", days ? text(bilingual(expiryLabel, "Lasts, once taken: "), *days) : line);
  }
  return r;
}

// Leaves the state alone and throws if a count is too large. The guard in onReply catches that, so
// a page read halfway is never shown.
Page readPage(myReader& in) {
  Page page;
  page.isOk = in.readBoolean();
  page.message = in.readUTF();
  page.number = in.readInt();
  page.hasMore = in.readBoolean();
  const int rows = in.readUnsignedShort();
  if (rows > pageRows) throw std::runtime_error("Invalid giftcode row count");
  for (int i = 0; i < rows; i++) {
    // The reference holds only for this round, since adding the next row may move the vector.
    auto& row = page.rows.emplace_back();
    row.code = in.readUTF();
    row.status = in.readUnsignedByte();
    row.button = in.readUTF();
    const int rewards = in.readUnsignedShort();
    if (rewards > mostRewards) throw std::runtime_error("Invalid giftcode reward count");
    for (int k = 0; k < rewards; k++) row.rewards.push_back(readReward(in));
  }
  return page;
}

// After a claim, writes the rows of the reply over the ones already loaded. Page 2 begins at index
// 12. Rows past the end of the list are dropped, not added.
void replaceRows(const Page& page) {
  auto& rows = state().rows;
  auto index = std::size_t(std::max(0, page.number)) * pageRows;
  for (auto& row : page.rows)
    if (index < rows.size()) rows[index++] = row;
}

void showPage(const Page& page) {
  auto& s = state();
  s.reply.arrived();
  s.message = page.message;
  s.isError = !page.isOk;
  // A failure without rows changes only the message and keeps the list. A failure that brings rows
  // still updates them.
  if (!page.rows.empty() || page.isOk) {
    if (s.isClaim) {
      replaceRows(page);
      // Whether more follows matters only for the last loaded page. The reply to a claim on an
      // earlier page speaks of that page and must not change it.
      if (page.number == s.page) s.hasMore = page.hasMore;
    } else {
      // Page 0 begins the list anew, also for a refresh. The old rows stay visible until this
      // moment; later pages are added at the end.
      if (s.askedPage == 0) s.rows.clear(), panel::rows().toTop();
      s.rows.insert(s.rows.end(), page.rows.begin(), page.rows.end());
      s.page = page.number;
      s.hasMore = page.hasMore;
    }
  }
  if (s.rows.empty() && s.message.empty()) s.message = bilingual("Chưa có giftcode.", "There are no gift codes yet.");
  s.askedPage = -1;  // so that the same reply is ignored if it comes twice
}

// Keeps the loaded rows. The error flag also stops handle from loading the next page by itself
// until another request clears it.
void showError(const std::string& message) {
  state().reply.arrived();
  state().isError = true;
  state().message = message;
}

void onReply(Message& m) {
  if (!GiftCodePanel::IsOpen()) return;
  auto& in = m.reader();
  // The version is the first byte, so nothing else is read from a reply that may be laid out
  // differently.
  if (const int version = in.readUnsignedByte(); version != protocol) {
    logWarning(text("[GIFTCODE] Expected protocol 2, received ", version, ". Install the matching server files."));
    return showError(bilingual("Server giftcode chưa đúng bản. Cần cập nhật và khởi động lại server.",
                               "The server has another version of the gift codes, and must be updated."));
  }
  const bool isRead = guard("[GIFTCODE] ", [&] {
    const int sequence = in.readInt();
    const auto page = readPage(in);
    const auto& s = state();
    // A reply that doesn't match is dropped without an error, and the program goes on waiting for
    // the right one.
    if (sequence == s.sequence && page.number == s.askedPage) showPage(page);
  });
  if (!isRead)
    showError(bilingual("Không đọc được giftcode. Hãy cập nhật cùng bản client và server.",
                        "The gift codes can't be read. Update the program or the server."));
}
const Incoming incoming({{Cmd::GiftCodes, onReply}});

// ---- Layout
Area box() {
  // On a screen 400 wide the box is 352 wide and 352 * 9 / 16 = 198 high. On one 320 wide the
  // lower limit of 300 applies, which gives a height of 168.
  const int w = std::clamp(GameCanvas::width * 88 / 100, 300, 720);
  return panel::overlayArea(w, std::clamp(w * 9 / 16, 150, 310));
}
// Leaves 42 above for the title and the message and 36 below for the refresh button.
Area view() { return {box().x + 9, box().y + 42, box().w - 18, std::max(1, box().h - 78)}; }
Area refreshButton() { return {box().x + box().w - 79, box().y + box().h - 30, 70, 24}; }

constexpr int iconSize = 32;
int cellWidth() { return std::max(iconSize + 4, 56); }
int buttonWidth() { return std::clamp(view().w / 4, 45, 86); }
// With a view 334 wide the button takes 83, and (334 - 83 - 22) / 56 gives 4 cells. At least 1 is
// needed, because rowHeight and rewardIn divide by it.
int cellsPerLine() { return std::max(1, (view().w - buttonWidth() - 22) / cellWidth()); }
// One reward with an expiry makes the lines of its whole row higher, so that the cells stay
// aligned.
int lineHeight(const Row& row) {
  const bool hasExpiry = std::ranges::any_of(row.rewards, [](auto& r) { return !r.expiry.empty(); });
  return iconSize + (hasExpiry ? mFont::style11->getHeight() + 8 : 6);
}
int rowHeight(const Row& row) {
  // Rounds up: 9 rewards with 4 in a line need (9 + 3) / 4 = 3 lines. A row without rewards still
  // gets the height of one line, which leaves room for its button.
  const int lines = (int(row.rewards.size()) + cellsPerLine() - 1) / cellsPerLine();
  return std::max(1, lines) * lineHeight(row) + titleHeight + 5;
}

Area rowButtonArea(const Area& row) {
  return {row.x + row.w - buttonWidth() - 8, row.y + (row.h - 27) / 2, buttonWidth(), 27};
}
// Painting and tapping both use this, so a tap hits what is seen. With 4 cells in a line, reward 5
// is in the second cell of the second line.
Area rewardIn(const Area& place, const Row& row, int index) {
  return {place.x + 7 + index % cellsPerLine() * cellWidth(),
          place.y + titleHeight + index / cellsPerLine() * lineHeight(row), cellWidth(), lineHeight(row)};
}

panel::RowList& placedRows() {
  std::vector<int> heights;
  // The gap is part of the height given to the list, and boxOf takes it off again. boxOf asks the
  // list for its places, so call placedRows first.
  for (auto& row : state().rows) heights.push_back(rowHeight(row) + rowGap);
  auto& rows = panel::rows();
  rows.place(view(), heights);
  return rows;
}

Area boxOf(int index) {
  auto place = panel::rows().row(index);
  place.h -= rowGap;
  return place;
}

// Decides both how the button looks and whether it works: while a reply is awaited, no code can be
// taken.
bool canTake(const Row& row) { return row.status == 0 && !state().reply.isAwaited(); }

// ---- Painting
std::string compactAmount(std::int64_t n) {
  constexpr std::pair<std::int64_t, char> units[] = {{1'000'000'000, 'B'}, {1'000'000, 'M'}, {1000, 'K'}};
  for (const auto& [unit, letter] : units) {
    if (n < unit) continue;
    // The amount in tenths of the unit, rounded: 1,260,000 gives 13 and so "1.3M", while 2000
    // gives 20 and so "2K".
    const auto tenths = std::llround(double(n) / double(unit) * 10);
    return tenths % 10 == 0 ? text(tenths / 10, letter) : text(tenths / 10, ".", tenths % 10, letter);
  }
  return text(n);
}

void paintReward(mGraphics& g, const Reward& reward, const Area& cell) {
  constexpr int size = iconSize;
  panel::paintReward(g, {cell.x + (cell.w - size) / 2, cell.y, size, size}, reward.icon,
                     compactAmount(reward.quantity));
  mFont::style11->drawString(g, hud::shortened(reward.expiry, *mFont::style11, cell.w - 2, "…"), cell.x + cell.w / 2,
                             cell.y + size + 2, mFont::CENTER);
}

void paintRow(mGraphics& g, const Row& row, const Area& place, bool isSelected) {
  g.setColor(Paint::rowColor);
  g.fillRect(place.x, place.y, place.w, place.h);
  g.setColor(isSelected ? Paint::lightColor : Paint::edgeColor);
  g.drawRect(place.x, place.y, place.w - 1, place.h - 1);
  mFont::style11->drawString(g,
                             hud::shortened(bilingual("Mã: ", "Code: ") + row.code, *mFont::style11, place.w - 30, "…"),
                             place.x + 7, place.y + 6, mFont::LEFT);
  for (int i = 0; i < int(row.rewards.size()); i++)
    paintReward(g, row.rewards[std::size_t(i)], rewardIn(place, row, i));
  panel::paintButton(g, rowButtonArea(place), row.button, canTake(row) ? panel::Look::Normal : panel::Look::Faint);
}

void paint(mGraphics& g) {
  const auto& s = state();
  panel::paintOverlay(g, box(), "Gift code");
  mFont::style11->drawString(g, hud::shortened(s.message, *mFont::style11, box().w - 22, "…"), box().x + 11,
                             box().y + 25, mFont::LEFT);
  auto& rows = placedRows();
  rows.paint(g, [&](int i, const Area&) { paintRow(g, s.rows[std::size_t(i)], boxOf(i), i == rows.selected()); });
  mFont::style11->drawString(g, bilingual("Vuốt để xem thêm", "Swipe for more"), box().x + 9, refreshButton().y + 6,
                             mFont::LEFT);
  panel::paintButton(g, refreshButton(), mResources::refresh,
                     s.reply.isAwaited() ? panel::Look::Faint : panel::Look::Normal);
}

// ---- Keys and taps
void take(int index) {
  const auto& row = state().rows.at(std::size_t(index));
  if (!canTake(row)) return;
  // Row 13 is on page 13 / 6 = 2. The reply must name the same page, or onReply drops it.
  sendRequest(index / pageRows, std::string(row.code));
}

void showReward(const Reward& reward) {
  // The cell shows money only as a rounded amount, so the exact quantity is added here.
  GameCanvas::startOKDlg(
      reward.item >= 0 ? reward.about : text(reward.about, bilingual("\nSố lượng: ", "\nQuantity: "), reward.quantity));
}

// The list tells only which row was tapped, so the position of the pointer decides between the
// button and a reward. A tap elsewhere in the row does nothing more.
void tapRow(int index) {
  const auto& row = state().rows.at(std::size_t(index));
  const auto place = boxOf(index);
  const int x = GameCanvas::px(), y = GameCanvas::py();
  if (rowButtonArea(place).holds(x, y)) return take(index);
  for (int i = 0; i < int(row.rewards.size()); i++)
    if (rewardIn(place, row, i).holds(x, y)) return showReward(row.rewards[std::size_t(i)]);
}

// A menu for players who use the keyboard: the refresh button, and the rewards of the selected code.
void openMenu() {
  MyVector<Command> entries;
  entries.addElement(make<Command>(mResources::refresh, [] { sendRequest(0); }));
  // The index is negative if no row is selected; then the menu has just the refresh entry. Each
  // entry keeps a copy of its reward, because a reply may replace the rows while the menu is open.
  if (const int row = placedRows().selected(); row >= 0)
    for (auto& reward : state().rows[std::size_t(row)].rewards)
      entries.addElement(make<Command>(split(reward.about, "\n")[0], [reward] { showReward(reward); }));
  GameCanvas::getMenu()->startAt(entries);
}
void setKeys() { GameScr::instance()->left = make<Command>(mResources::menu, openMenu); }

void handle() {
  GameScr::instance()->mScreen::updateKey();
  // Asked after updateKey, so that nothing below runs if that call closed the panel or opened the
  // menu.
  if (!GiftCodePanel::IsOpen() || GameCanvas::getMenu()->isShowing) return;
  auto& s = state();
  auto& rows = placedRows();
  if (refreshButton().isTapped()) sendRequest(0);
  else if (const int tapped = rows.choose(); tapped >= 0) tapRow(tapped);
  else if (rows.selected() >= 0 && keys::takeFire()) take(rows.selected());
  if (GameCanvas::isPointerJustRelease()) GameCanvas::clearInput();
  // Loads the next page once the end of the list is reached. Without the check for an error, a
  // failed request would be repeated at each call. While a reply is awaited, sendRequest returns
  // at once.
  const bool isEndReached = rows.isAtEnd() && s.hasMore && !s.isError && !s.rows.empty();
  if (isEndReached && !GameCanvas::getCurrentDialog()) sendRequest(s.page + 1);
  GameCanvas::clearKeyHold();
  GameCanvas::clearKeyPressed();
}

const Panel giftCodes{{.tag = "gift codes",
                       .layer = Panel::Window,
                       .getsAllInput = true,
                       .paint = paint,
                       .handle = handle,
                       .setKeys = setKeys}};

const At steps[] = {{Moment::TabTick, "gift codes", [] {
                       // Ends the waiting so that the buttons work again. The numbers of the
                       // request stay, so a late reply is still shown if no newer request was
                       // sent.
                       if (state().reply.endIfOverdue())
                         showError(bilingual("Chưa nhận được phản hồi. Bấm Làm mới để kiểm tra trạng thái.",
                                             "The server hasn't answered. Press Refresh to see how things stand."));
                     }}};
}  // namespace

bool GiftCodePanel::IsOpen() { return giftCodes.isOpen(); }

void GameScr::openGiftCode() {
  auto& s = state();
  giftCodes.open();
  // Ends the waiting left from an earlier opening; otherwise sendRequest would return without
  // loading anything. The sequence isn't reset, so a reply to the earlier request no longer
  // matches.
  s.reply.arrived();
  s.hasMore = false;
  s.page = 0;
  s.rows.clear();
  sendRequest(0);
}
