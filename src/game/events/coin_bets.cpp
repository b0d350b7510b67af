// The panel for betting coins on the last digit of a sum that the server draws: above 4 or not, odd or even. There are
// two rooms with draws of their own. While the panel is open and its account is shown, it requests the state every two
// seconds.
#include <algorithm>
#include <array>

#include "base/text.h"
#include "game/events/coin_bets.h"
#include "game/goods/lucky_wheel.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "platform/Sound.h"
#include "platform/bilingual.h"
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
#include "ui/hud_images.h"
#include "ui/pieces.h"

namespace {
// The order matters in three places: the server's lists of stakes are read in it, its value goes
// out with a bet, and paintDraw takes the opposite of High or Odd as the next value.
enum Category { Odd, Even, High, Low, categoryCount };
constexpr std::array categoryNames{"Đao", "Cung", "Tiêu", "Kiếm"};
// Maps the place of a button, from the left, to its category. Button 0 is High, so an index from
// the row of buttons must go through this table before it is used as a Category.
constexpr std::array<int, categoryCount> buttonOrder{High, Low, Odd, Even};
// firstTab: this panel's first tab in the lucky wheel's row of tabs.
constexpr int rooms = 2, firstTab = 2, mostShown = 60, numberCount = 8;

constexpr int requestEveryMs = 2000;
constexpr int redUpTo = 20;  // if so many seconds or fewer are left, the time is red

struct Stake {
  std::int64_t total = 0, own = 0;
  int players = 0;
};
// What the server last told about a room. The countdown holds the seconds that were left at
// receivedAt and isn't changed afterwards.
struct Draw {
  int number = 0, countdown = 0, result = 0;  // number 0: not received yet; result 0: not drawn yet
  std::int64_t receivedAt = 0;
  bool isRunning = false;
  std::array<Stake, categoryCount> stakes;
  // The entries must exist from the start: readDraw fills the ones that are there, and sumText
  // paints a question mark for each before the result is known.
  Array<int> numbers = Array<int>(numberCount);  // the result is their sum

  // Counts down on the local clock, so that the time moves between two replies. A countdown of 30
  // received 4.5 seconds ago gives 30 - 4 = 26. It stops at 0 if no newer draw arrives.
  int secondsLeft() const {
    const auto passed = (mSystem::currentTimeMillis() - receivedAt) / 1000;
    return int(std::max<std::int64_t>(0, countdown - passed));
  }
};
struct PastResult {
  bool isHigh = false, isOdd = false;
};

// The room is used as an index into draws and history without another check, so it must stay 0 or
// 1.
struct State {
  int room = 0;
  bool isHistoryOpen = false;
  std::int64_t nextRequestAt = 0;
  std::array<Draw, rooms> draws;
  std::array<std::vector<PastResult>, rooms> history;  // oldest first
};
State& state() { return tab<State>(); }
// Declared ahead because the tick and askAmount ask whether the panel is open, while its
// definition needs paint and handle, which come later.
extern const Panel coinBets;

// ---- Messages of the server
void readDraw(myReader& in) {
  const int room = in.readByte();
  if (room < 0 || room >= rooms) return;
  // Filled aside and stored as a whole at the end, so that nothing of the room's previous draw is
  // left over.
  Draw draw;
  draw.number = in.readInt();
  draw.countdown = in.readShort();
  draw.isRunning = in.readLong() > 0 && draw.countdown > 0;
  // These two values aren't used, but they must be read to bring the reader to the stakes.
  in.readInt();
  in.readLong();
  // The stakes come as three lists, not category by category: four totals, then four numbers of
  // players, then four stakes of the player.
  for (auto& stake : draw.stakes) stake.total = in.readLong();
  for (auto& stake : draw.stakes) stake.players = in.readInt();
  for (auto& stake : draw.stakes) stake.own = in.readLong();
  // A negative result counts as 0, not drawn yet. The eight numbers are read only if there is a
  // result.
  draw.result = std::max(0, in.readByte());
  if (draw.result > 0)
    for (auto& number : draw.numbers) number = in.readByte();
  draw.receivedAt = mSystem::currentTimeMillis();
  state().draws.at(std::size_t(room)) = draw;
}

void readHistory(myReader& in) {
  const int room = in.readUnsignedByte(), count = in.readUnsignedByte();
  // Each result takes two bytes, so a count of 60 needs 120 more bytes in the message. If a check
  // fails, the history that was there before stays.
  if (room >= rooms || count > mostShown || count * 2 > in.available()) return;
  std::vector<PastResult> drawn(static_cast<std::size_t>(count));
  for (auto& d : drawn) {
    // The two sides are coded differently: 2 means high in the first byte, but 0 means odd in the
    // second. Other values give low and even.
    d.isHigh = in.readByte() == 2;
    d.isOdd = in.readByte() == 0;
  }
  state().history.at(std::size_t(room)) = std::move(drawn);
}

// The first byte tells the kind of message, and other kinds are ignored. The room is taken from
// the message, so a reply for the room that isn't shown still lands in the right place.
const Incoming incoming({{Cmd::Bets, [](Message& m) {
                            const int kind = m.reader().readByte();
                            if (kind == 1) readDraw(m.reader());
                            if (kind == 2) readHistory(m.reader());
                          }}});

void requestState() {
  auto& s = state();
  // Set when the request is sent, not when the reply comes, so a lost reply doesn't stop the
  // requests. Only the shown room is asked for; the other one keeps its last known draw.
  s.nextRequestAt = mSystem::currentTimeMillis() + requestEveryMs;
  Service::GetCurrent()->requestBetRoom(s.room);
  Service::GetCurrent()->requestBetHistory(s.room);
}
const At steps[] = {{Moment::TabTick, "coin bets", [] {
                       if (coinBets.isOpen() && ClientManager::isOnScreen() &&
                           mSystem::currentTimeMillis() >= state().nextRequestAt)
                         requestState();
                     }}};

// ---- Layout
panel::RowList& placedBets() {
  const auto all = panel::popupArea();
  // The row is placed anew for painting and for input, so both work with the same cells. The list
  // from panel::rows() isn't owned by this panel, so its place must not be taken for granted.
  panel::rows().place({all.x + 8, all.y + all.h - 56, all.w - 12, 20}, categoryCount, 20, categoryCount);
  return panel::rows();
}
// Centers a button at the bottom of the box. Without the picture the size is 54 by 18. In a box
// 180 wide the limit is 80, so 54 stays and the button begins 63 from the left.
Area lowerButton(const Area& box) {
  const auto& picture = hud::smallButton.get();
  const int w = std::min(picture ? picture->getWidth() : 54, box.w / 2 - 10), h = picture ? picture->getHeight() : 18;
  return {box.x + (box.w - w) / 2, box.y + box.h - h - 5, w, h};
}
Area historyBox() { return {GameCanvas::width / 2 - 90, GameCanvas::height / 2 - 85, 180, 170}; }

// ---- Painting
std::string sumText(const Draw& draw) {
  // Before the result this gives "?+?+?+?+?+?+?+? =". Afterwards it can be "1+2+3+4+5+6+7+8 = 36",
  // where the total is the server's result and isn't added up here.
  std::string sum;
  for (int number : draw.numbers) sum += text(sum.empty() ? "" : "+", draw.result > 0 ? text(number) : "?");
  return draw.result > 0 ? text(sum, " = ", draw.result) : sum + " =";
}

std::string resultNames(const Draw& draw) {
  // Only the last digit decides. For 36 it is 6: above 4 and even, so the text is "Tiêu | Cung".
  const int digit = draw.result % 10;
  if (draw.result == 0) return "- | -";
  return text(categoryNames[digit > 4 ? High : Low], " | ", categoryNames[digit % 2 == 1 ? Odd : Even]);
}

void paintStake(mGraphics& g, const Draw& draw, int category, int x, int y, int align) {
  const auto& stake = draw.stakes.at(std::size_t(category));
  const auto all = text(categoryNames.at(std::size_t(category)), ": ", KavroUtil::groupDigits(stake.total), " (",
                        stake.players, ")");
  mFont::style10->drawString(g, all, x, y, align);
  mFont::style15->drawString(g, bilingual("Bạn: ", "You: ") + KavroUtil::groupDigits(stake.own), x, y + 13, align);
}

void paintDraw(mGraphics& g, const Draw& draw) {
  const auto all = panel::popupArea();
  const int middle = all.x + all.w / 2, left = all.x + 9, right = all.x + all.w - 9;
  mFont::style10->drawString(g, text(bilingual("Phiên: ", "Draw: "), draw.number), left, all.y + 34, mFont::LEFT);
  const int seconds = draw.secondsLeft();
  const auto& clock = draw.isRunning && seconds <= redUpTo ? mFont::style1 : mFont::style4;
  clock->drawString(g, draw.isRunning ? KavroUtil::formatDuration(seconds) : "--", middle, all.y + 33, mFont::CENTER);
  mFont::style10->drawString(g, sumText(draw), middle, all.y + 50, mFont::CENTER);
  mFont::style7->drawString(g, resultNames(draw), middle, all.y + 65, mFont::CENTER);
  int y = all.y + 82;
  // Each pair takes 45 pixels, so the titles are at 82 and 127 and the last line of stakes is at
  // 154. In a panel 230 high the buttons begin at 174, which leaves little room for more lines.
  for (int pair : {int(High), int(Odd)}) {
    const auto title = text(categoryNames.at(std::size_t(pair)), "/", categoryNames.at(std::size_t(pair) + 1));
    mFont::style11->drawString(g, title, middle, y, mFont::CENTER);
    paintStake(g, draw, pair, left, y + 14, mFont::LEFT);
    paintStake(g, draw, pair + 1, right, y + 14, mFont::RIGHT);
    y += 45;
  }
}

void paintBetButtons(mGraphics& g) {
  auto& bets = placedBets();
  bets.paint(g, [&](int i, const Area& cell) {
    const Area place{cell.x, cell.y, cell.w - 5, 18};
    // The focus is 0 while the keys are on the tabs; then no bet is marked, although the list
    // still has a selected one.
    const bool isSelected = GameScr::getPanelFocus() > 0 && i == bets.selected();
    g.setColor(GameCanvas::isPointerDown() && place.isHeld() ? Paint::panelColor : Paint::darkColor);
    g.fillRect(place.x, place.y, place.w, place.h);
    g.setColor(isSelected ? Paint::lightColor : Paint::accentColor);
    g.drawRect(place.x, place.y, place.w, place.h);
    hud::paintCaption(g, categoryNames.at(std::size_t(buttonOrder.at(std::size_t(i)))), *mFont::style10, place);
  });
}

// Paints past results in columns of at most five. Equal results are below each other; a change begins a new column. The
// last result blinks.
void paintPastResults(mGraphics& g, const std::vector<PastResult>& drawn, bool PastResult::*side, const char* yes,
                      const char* no, int x, int y, int width) {
  constexpr int columnWidth = 8, rowHeight = 10, rowCount = 5;
  // This must come first, because places.back() below needs at least one result.
  if (drawn.empty())
    return mFont::style10->drawString(g, bilingual("Chưa có lịch sử", "None yet"), x + width / 2, y + 8, mFont::CENTER);
  std::vector<std::pair<int, int>> places;
  for (std::size_t i = 0; i < drawn.size(); i++) {
    // The pair is a copy, so the push_back below may move the vector. The made-up place before the
    // first result puts that result into column 0, row 0.
    const auto [column, row] = i == 0 ? std::pair{-1, rowCount} : places.back();
    // Five equal results fill rows 0 to 4 of column 0. A sixth equal one goes to column 1, row 0,
    // and a different one after it to column 2, row 0.
    const bool continuesColumn = i > 0 && drawn[i].*side == drawn[i - 1].*side && row + 1 < rowCount;
    places.push_back(continuesColumn ? std::pair{column, row + 1} : std::pair{column + 1, 0});
  }
  // Keeps the newest columns in view. A width of 148 holds 18 columns, so if the last column is
  // 20, the first one painted is 20 - 18 + 1 = 3.
  const int first = std::max(0, places.back().first - width / columnWidth + 1);
  const bool isBlinking = mSystem::currentTimeMillis() / 600 % 2 == 1;
  for (std::size_t i = 0; i < drawn.size(); i++) {
    const auto [column, row] = places[i];
    const bool isYes = drawn[i].*side, isLit = isBlinking && i + 1 == drawn.size();
    const auto& font = isLit ? mFont::style10 : isYes ? mFont::style11 : mFont::style15;
    if (column >= first)
      font->drawString(g, isYes ? yes : no, x + (column - first) * columnWidth + 4, y + row * rowHeight, mFont::CENTER);
  }
}

void paintHistory(mGraphics& g) {
  const auto box = historyBox();
  const auto& drawn = state().history.at(std::size_t(state().room));
  panel::paintOverlay(
      g, box,
      state().room == 0 ? bilingual("Lịch sử VIP", "Past VIP draws") : bilingual("Lịch sử Thường", "Past draws"));
  mFont::style11->drawString(g, "Tiêu/Kiếm", box.x + 90, box.y + 21, mFont::CENTER);
  // Five rows of 10 from 33 end at 83, just above the second title at 84. More rows in
  // paintPastResults would run into it.
  paintPastResults(g, drawn, &PastResult::isHigh, "T", "K", box.x + 16, box.y + 33, 148);
  mFont::style11->drawString(g, "Đao/Cung", box.x + 90, box.y + 84, mFont::CENTER);
  paintPastResults(g, drawn, &PastResult::isOdd, "Đ", "C", box.x + 16, box.y + 96, 148);
  hud::paintSmallButton(g, mResources::close, lowerButton(historyBox()));
}

void paint(mGraphics& g) {
  const auto all = panel::popupArea();
  Paint::paintFrame(all.x, all.y, all.w, all.h, g);
  GameScr::paintLuckyWheelTabs(g, firstTab + state().room);
  paintDraw(g, state().draws.at(std::size_t(state().room)));
  paintBetButtons(g);
  hud::paintSmallButton(g, bilingual("Lịch sử", "History"), lowerButton(all));
  // Painted last, so that the history lies over the draw and the buttons.
  if (state().isHistoryOpen) paintHistory(g);
}

// ---- Betting
const Draw& drawIn(int room) { return state().draws.at(std::size_t(room)); }

// Asks how many coins to bet. If the draw ends while the player types, nothing is bet, because the bet would count for
// a later draw. If the question was opened between two draws, the bet is for the next draw.
void askAmount(int category) {
  // The room is copied into the answer's function, so the bet goes to the room for which the
  // question was opened, even if another tab is shown by then.
  const int room = state().room;
  const auto& draw = drawIn(room);
  // While the number of the draw isn't known yet, accept any draw.
  const int lastDraw = draw.number == 0 ? INT32_MAX : draw.number + !draw.isRunning;
  const auto caption = text(bilingual("Đặt xu ", "Coins on "), categoryNames.at(std::size_t(category)));
  GameCanvas::askNumber(caption, {1, INT32_MAX, "", bilingual("Số xu không hợp lệ.", "That amount isn't valid.")},
                        [=](int xu) {
                          // The answer comes later, so the panel may have been closed. The draw is
                          // looked up again for the same reason: readDraw may have replaced it.
                          if (!coinBets.isOpen()) return;
                          if (drawIn(room).number <= lastDraw)
                            return Service::GetCurrent()->placeBet(room, category, xu);
                          GameCanvas::startOKDlg(
                              text(bilingual("Phiên ", "Draw "), lastDraw,
                                   bilingual(" đã kết thúc. Xu chưa được đặt.", " is over. No coins were put on it.")));
                        });
}

// ---- Keys and taps
bool isPressed(int key, const Area& button) {
  if (keys::take(key)) return true;
  if (!button.isTapped()) return false;
  Sound::click();
  // Uses up the tap, so that nothing handled afterwards reacts to it too.
  GameCanvas::clearPointer();
  return true;
}

// The keys up and down lead from the tabs to the four bets and back.
void choose() {
  // Read once for the whole call: the press that leads from the tabs to the bets must not also
  // place a bet.
  const bool isOnTabs = GameScr::getPanelFocus() == 0;
  if (isOnTabs && (keys::takeDown() || keys::takeFire())) GameScr::setPanelFocus(1);
  if (!isOnTabs && keys::takeUp()) GameScr::setPanelFocus(0);
  auto& bets = placedBets();
  const int tapped = isOnTabs ? bets.update() : bets.choose();
  // A tap wins over the selected bet and works while the keys are on the tabs. Without a tap the
  // index is negative, and the fire key takes the selected bet.
  if (tapped >= 0 || (!isOnTabs && keys::takeFire()))
    return askAmount(buttonOrder.at(std::size_t(tapped >= 0 ? tapped : bets.selected())));
  GameScr::chooseLuckyWheelTab(firstTab + state().room);
}

void handle() {
  auto& s = state();
  const auto all = panel::popupArea();
  // While the history is open it gets the input alone: the close key, the tabs and the bets behind
  // it are not asked.
  if (s.isHistoryOpen) s.isHistoryOpen = !isPressed(Key::RIGHT_SOFT, lowerButton(historyBox())) && !keys::takeFire();
  else if (panel::takeCloseKey()) GameScr::closeAllPanels();
  else if (isPressed(Key::LEFT_SOFT, lowerButton(all))) s.isHistoryOpen = true;
  else choose();
  if (GameCanvas::isPointerJustRelease()) GameCanvas::clearInput();
}

const Panel coinBets{{.tag = "coin bets",
                      .width = 210,
                      .height = 230,
                      .freeHeight = 0,
                      .getsAllInput = true,
                      .paint = paint,
                      .handle = handle}};
}  // namespace

void GameScr::openCoinBets(int room) {
  auto& s = state();
  coinBets.open();
  // Any number but 1 opens room 0, which keeps the index valid.
  s.room = room == 1 ? 1 : 0;
  s.isHistoryOpen = false;
  // Asks at once instead of waiting for the tick. Until the reply comes, the draw last received
  // for this room is shown.
  requestState();
}
