// The lucky wheel: players put coins into a draw, and when the time is up, the server picks the winner. While the popup
// is open, it requests the state by itself.
#include "game/goods/lucky_wheel.h"

#include <algorithm>

#include "base/text.h"
#include "game/events/coin_bets.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "panel/coloured_lines.h"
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
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/hud_images.h"
#include "ui/pieces.h"

namespace {
using namespace GameScr;
// Tabs 0 and 1 are the two wheels, and tabs 2 and 3 lead to openCoinBets() with 0 and 1.
constexpr int firstBets = 2, tabCount = 4;
constexpr int stateCode = 101;
constexpr int textMargin = 30;
// Shortest time between two requests, in ms: shortestPause after a reply, replyTime without one.
constexpr int replyTime = 3000, shortestPause = 1000;
// Times before the draw, in ms: players can join until joinUntil, the state is requested until requestsUntil, and the
// clock is red from redFrom on.
constexpr int joinUntil = 11000, requestsUntil = 9000, redFrom = 21000;
constexpr int rateHeight = 12, rateColor = 0xFF0000;

// The kind runs opposite to the tabs: tab 0 is kind 1 and tab 1 is kind 0, hence the "1 - kind" in
// several places. openLuckyWheel() replaces the whole state, so nothing of the other wheel
// remains.
struct State {
  int kind = 0;  // 1 "Vip", 0 "Thường"
  WheelState draw;
  bool isKnown = false;  // the state has arrived since the popup was opened
  bool isReplyAwaited = false;
  std::int64_t receivedAt = 0;  // when the last state arrived
  std::int64_t askedAt = 0;
  Array<std::string> lines;
};

std::int64_t now() { return mSystem::currentTimeMillis(); }
// Counts down from the last reply, so the clock runs on between replies. If 30 seconds were left
// in a state that arrived 4 seconds ago, the result is 26000 ms. It turns negative once the draw
// is due.
std::int64_t timeLeft() {
  const auto& wheel = tab<State>();
  return wheel.receivedAt + wheel.draw.secondsLeft * std::int64_t{1000} - now();
}
// Before the first reply, secondsLeft says nothing about the draw, so isKnown is checked first.
bool canJoin() { return tab<State>().isKnown && timeLeft() >= joinUntil; }

std::string countdown() {
  const auto seconds = timeLeft() / 1000;
  using KavroUtil::twoDigits;
  if (!tab<State>().isKnown) return "--";
  if (seconds < 1) return "";
  // For 42 seconds the text is "42s". From a minute on it is split: 95 seconds become 1 minute and
  // 35 seconds.
  if (seconds < 60) return twoDigits(seconds) + "s";
  return text(twoDigits(seconds / 60), ":", twoDigits(seconds % 60));
}

// The text is wrapped when it changes, not on each paint. It needs the popup's width, so the popup
// must be open already.
void showText(const std::string& lines) {
  tab<State>().lines = mFont::style8->splitToArray(lines, getPopupWidth() - textMargin);
}

// The flag and the time are set with each request, because refreshWheel() measures its pauses from
// them.
void requestState() {
  auto& wheel = tab<State>();
  wheel.isReplyAwaited = true;
  wheel.askedAt = now();
  Service::GetCurrent()->requestPanelAction(stateCode, "", tab<State>().kind);
}

// While the popup is open, requests the state every five seconds until shortly before the draw, and again after the
// draw.
void refreshWheel() {
  const auto& wheel = tab<State>();
  if (!getIsLuckyWheelPanel() || now() - wheel.askedAt < (wheel.isReplyAwaited ? replyTime : shortestPause)) return;
  const auto left = timeLeft();
  // left / 1000 % 5 == 0 holds for a whole second, such as from 45000 to 45999 ms, and the pause
  // checked above limits the requests within it. Below 1000 ms the condition stays true, so
  // requests go on until a reply brings the time of the next draw. In between, from 9 seconds down
  // to 1, nothing is requested.
  if (!wheel.isKnown || left < 1000 || (left >= requestsUntil && left / 1000 % 5 == 0)) requestState();
}
const At rows[] = {{Moment::TabTick, "lucky wheel", refreshWheel}};

// ---- Layout
Area joinButton() {
  // The size of 60 by 20 stands in while there is no picture, so the button still has an area to
  // tap and linesArea() a lower edge.
  const auto& picture = hud::smallButton.get();
  const int w = picture ? picture->getWidth() : 60, h = picture ? picture->getHeight() : 20;
  return {getPopupX() + (getPopupWidth() - w) / 2, getPopupY() + getPopupHeight() - h - 4, w, h};
}

Area linesArea() {
  const int top = getPopupY() + 72;
  return {getPopupX(), top, getPopupWidth(), std::max(1, joinButton().y - top - 4)};
}

// ---- Painting
void paintRate(mGraphics& g, int middle, int y) {
  const auto& draw = tab<State>().draw;
  const int w = getPopupWidth() / 2;
  g.setColor(0);
  g.fillRect(middle - w / 2, y, w, rateHeight);
  g.setColor(rateColor);
  // In a popup 200 wide, w is 100, so a rate of 25 fills 25 pixels. The clamp leaves one pixel
  // visible at 0 percent and keeps the bar inside its background above 100.
  g.fillRect(middle - w / 2, y, std::clamp(w * draw.ratePercent / 100, 1, w), rateHeight);
  // The whole part and the decimals arrive separately: 12 and "5" give "12.5%", and empty decimals
  // give "12.0%".
  const auto rate = text(draw.ratePercent, ".", draw.rateDecimals.empty() ? "0" : draw.rateDecimals, "%");
  mFont::style11->drawString(g, rate, middle, y + (rateHeight - mFont::style11->getHeight()) / 2, mFont::CENTER);
}

void paint(mGraphics& g) {
  auto& wheel = tab<State>();
  const int middle = getPopupX() + getPopupWidth() / 2, top = getPopupY() + 31;
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  paintLuckyWheelTabs(g, 1 - tab<State>().kind);
  const auto& clock = wheel.isKnown && timeLeft() < redFrom ? mFont::style1 : mFont::style4;
  clock->drawString(g, countdown(), middle, top, mFont::CENTER);
  mFont::style11->drawString(g, mResources::winRate, middle, top + 12, mFont::CENTER);
  paintRate(g, middle, top + 26);

  // Sets the area that the update() in handle() then scrolls.
  panel::rows().place(linesArea(), wheel.lines.size(), colouredLineHeight);
  paintColouredRows(g, panel::rows(), wheel.lines, mFont::CENTER);

  if (canJoin()) hud::paintSmallButton(g, mResources::join, joinButton());
}

// ---- Actions of the player
// The draw may end while the player types; a late stake would count for the next draw.
void askStake() {
  // The time of the draw and the kind are fixed when the question opens. Replies that arrive while
  // the player types replace the state, so reading it in the callback could give the time of the
  // next draw.
  const auto drawnAt = now() + timeLeft();
  GameCanvas::askNumber(mResources::enterStake, {1, INT32_MAX}, [kind = tab<State>().kind, drawnAt](int xu) {
    if (now() < drawnAt) return Service::GetCurrent()->requestPanelAction(100, text(xu), kind);
    GameCanvas::startOKDlg(
        bilingual("Vòng quay đã kết thúc. Xu chưa được đặt.", "The draw is over. Nothing was put in."));
  });
}

// A tap that is used here is cleared, so that nothing else reacts to it as well.
bool isTapped(const Area& place) {
  if (!place.isTapped()) return false;
  GameCanvas::clearPointer();
  Sound::click();
  return true;
}

// Closing goes first, then joining, then changing tabs. canJoin() stands before the key checks, so
// the soft key and fire are not taken while joining is impossible.
void handle() {
  if (panel::takeCloseKey()) closeAllPanels();
  else if (canJoin() && (keys::take(Key::LEFT_SOFT) || keys::takeFire() || isTapped(joinButton()))) askStake();
  else chooseLuckyWheelTab(1 - tab<State>().kind);
  // The steps above may have closed this popup or opened the coin bets, and the row list would
  // then belong to another panel.
  if (getIsLuckyWheelPanel()) panel::rows().update();
}

const Panel wheel{{.tag = "lucky wheel",
                   .width = 200,
                   .height = 230,
                   .freeHeight = 0,
                   .getsAllInput = true,
                   .paint = paint,
                   .handle = handle}};
}  // namespace

namespace GameScr {
bool getIsLuckyWheelPanel() { return wheel.isOpen(); }

// The order of the steps counts. The popup is opened first because showText() wraps to its width.
// The state is replaced before the request, which reads the new kind and sets the flag and time
// that a later reset would wipe out. With isKnown false again, the clock shows "--" and joining is
// off until the reply.
void openLuckyWheel(int index) {
  if (index < 0 || index >= tabCount) return;
  if (index >= firstBets) return openCoinBets(index - firstBets);
  wheel.open();
  tab<State>() = {.kind = 1 - index};
  showText("c0" + bilingual("Đang tải dữ liệu vòng xoay...", "Loading the draw..."));
  requestState();
}

void onLuckyWheelState(const WheelState& state) {
  auto& wheel = tab<State>();
  // After a quick change of tabs, the reply for the other wheel can still arrive. It is dropped,
  // or its time and players would appear under the wrong tab.
  if (!getIsLuckyWheelPanel() || state.kind != wheel.kind) return;
  InfoDlg::hide();
  wheel.draw = state;
  wheel.isKnown = true;
  wheel.isReplyAwaited = false;
  // Must change together with the draw, since timeLeft() adds secondsLeft to this moment.
  wheel.receivedAt = now();
  const auto stake = state.ownStake.empty() ? "" : mResources::format(mResources::yourStake, state.ownStake);
  constexpr auto lastWinner = "Người vừa chiến thắng: ";
  // "c3" colours the title and the lines below it, until "c0" at the start of the winner's line
  // switches back. Without a stake of the player's own, its line stays blank.
  showText(text("c3", state.title, "\n", mResources::playersTakingPart, state.players, "\n", stake, "\n\nc0",
                replaceAll(state.winner, lastWinner, bilingual("Người vừa chiến thắng:\n", "The last winner:\n"))));
}

// The selection is the index of a tab, not the kind of a wheel.
void paintLuckyWheelTabs(mGraphics& g, int selected) {
  const Array<std::string> names{"Vip", bilingual("Thường", "Normal"), "DCTK (V)", "DCTK (T)"};
  paintPanelTabs(g, names, selected);
}

void chooseLuckyWheelTab(int selected) {
  const int tapped = tappedPanelTab(tabCount), step = int(keys::takeRight()) - int(keys::takeLeft());
  if (tapped >= 0) GameCanvas::clearPointer();
  // A tap goes before the arrow keys, whose steps wrap around: right from tab 3 gives (3 + 1 + 4)
  // % 4 = 0, and left from tab 0 gives 3. Without input, the result equals the selected tab, and
  // the function returns before it would open the wheel anew.
  const int chosen = tapped >= 0 ? tapped : (selected + step + tabCount) % tabCount;
  if (chosen == selected) return;
  Sound::click();
  openLuckyWheel(chosen);
}
}  // namespace GameScr
