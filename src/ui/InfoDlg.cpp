/*
 * Shows one box per tab, either a notice that ends after some ticks or a wait with a turning icon.
 * A wait ends when its isAwaited function turns false, when a dialog answers it, or when its time
 * is up; one without that function is the server's. current() drops a wait that is over, so
 * questions, update() and paint() go through it, while the functions that start or change a wait
 * use the state directly.
 */
#include "ui/InfoDlg.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "base/environment.h"
#include "game/hud/features.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "map/TileMap.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/patience.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/Paint.h"

namespace {
// The longest waits: for somebody to talk, for a question that may come, and because the server says so.
constexpr int talkMs = 5000, questionMs = 2000, serverMs = 30000;

// It may be a no. What another player asks meanwhile is not.
bool isToldSomething() {
  const auto dialog = GameCanvas::getCurrentDialog();
  const auto message = as<MsgDlg>(dialog);
  // Any other kind of dialog counts as an answer, as does a MsgDlg from anyone but Others.
  return dialog && !(message && message->asker == Asker::Others);
}

struct State {
  bool isShown = false, isWaiting = false;
  std::string title = {};
  std::string subtitle = {};
  int delay = 0;
  // True while the answer is still missing. Null for a notice and for a wait that the server asked
  // for.
  bool (*isAwaited)() = nullptr;
  std::int64_t since = 0;
  int longest = patience::answerMs;

  std::int64_t waitedMs() const { return steadyMs() - since; }
  bool isServers() const { return isWaiting && !isAwaited; }
  // Calls isAwaited without a test, so it may only be used when that is set, as isOver() does.
  bool isAnswered() const { return !isAwaited() || isToldSomething(); }
  // A notice is never over here, because it has neither isAwaited nor isWaiting; update() counts
  // it down.
  bool isOver() const { return isAwaited ? isAnswered() || waitedMs() > longest : isWaiting && waitedMs() > serverMs; }
};
constexpr int quietMs = 300, hintMs = 3000;  // a quick answer shows no box at all, and a slow one how to go on
constexpr int boxWidth = 128, boxHeight = 40, padding = 10;

State& current() {
  auto& s = tab<State>();
  // Resets the state in place, so references to it stay valid. This happens even if only isShow()
  // is called.
  if (s.isOver()) s = {};
  return s;
}

bool hasNothingOpened() { return !GameScr::isAnyPanelOpen() && !GameCanvas::getMenu()->isShowing; }

// Below the buttons at the top, if that isn't where the own character's head is.
int topOfBox() {
  constexpr int least = 10, roomyHeight = 300;
  const bool isOverWorld = as<GameScr::Screen>(GameCanvas::getCurrentScreen()) && !GameScr::isAnyPanelOpen();
  if (!isOverWorld || GameCanvas::height < roomyHeight) return least;
  const auto grid = GameScr::gridArea();
  return grid.y + grid.h + 4;
}

const At linkEnded(Moment::LinkEnded, "notice box", InfoDlg::hide);
}  // namespace

namespace InfoDlg {
bool isShow() { return current().isShown; }
bool isWaiting() { return current().isWaiting; }

void show(const std::string& title, const std::string& subtitle, int ticks) {
  auto& s = tab<State>();
  s.isShown = true;
  s.title = title;
  s.subtitle = subtitle;
  s.delay = ticks;
}

void showWaitMessage(const std::string& text) {
  show(text, "", 0);
  auto& s = tab<State>();
  s.isWaiting = true;
  // Makes this a wait of the server, and removes the function of an earlier wait. That is why
  // waitWhile() sets its own function after this call, and awaitTalk() its limit after
  // waitWhile().
  s.isAwaited = nullptr;
  s.since = steadyMs();
  s.longest = patience::answerMs;
}
void waitWhile(bool (*isAwaited)(), const std::string& text) {
  showWaitMessage(text);
  tab<State>().isAwaited = isAwaited;
}
void awaitTalk(const std::string& text) {
  waitWhile(hasNothingOpened, text);
  tab<State>().longest = talkMs;
}
void awaitTalk() { awaitTalk(mResources::pleaseWait); }
void awaitQuestion() {
  awaitTalk();
  tab<State>().longest = questionMs;
}
void endWaitSoon() {
  auto& s = tab<State>();
  // Waits for a talk or a question end at once. Others get a short rest: after 1200 ms the limit
  // becomes 1200 + underWayMs, unless it was lower already. A wait of the server goes on.
  if (s.isAwaited == hasNothingOpened) hide();
  else if (s.isAwaited) s.longest = std::min(s.longest, int(s.waitedMs()) + patience::underWayMs);
}
bool stopWaiting() {
  // Kept in a variable, because hide() clears what it is computed from.
  const bool isServers = current().isServers();
  if (isServers) hide();
  return isServers;
}
void hide() { tab<State>() = {}; }

void update() {
  auto& s = current();
  // With 3 ticks the box goes at the third update. With 0 it isn't counted down and stays until
  // something else ends it.
  if (s.delay > 0 && --s.delay == 0) hide();
}

void paint(mGraphics& g) {
  const auto& s = current();
  const bool isQuiet = s.isWaiting && s.waitedMs() < quietMs;
  if (!s.isShown || isQuiet || GameScr::getIsInfoBoxPanel()) return;
  const auto notice = TileMap::getMapNameOrNull();
  const auto& title = notice.empty() ? s.title : notice;
  auto& font = *mFont::style16;
  // A wait needs 20 more pixels for the icon. The title is moved 10 to the right below, so that
  // both together are centred.
  const int middle = GameCanvas::halfWidth, textWidth = font.getWidth(title) + (s.isWaiting ? 20 : 0);
  // A text of 150 in a window of 400 gives a box of 170. Short texts get 128, and long ones stop
  // 10 pixels from the edges.
  const int w = std::max(boxWidth, std::min(textWidth + 2 * padding, GameCanvas::width - 2 * padding));
  const int top = topOfBox();
  GameCanvas::resetTranslateClip(g);
  Paint::paintFrame(middle - w / 2, top, w, boxHeight, g);
  // Only a wait of the server gets the hint, as stopWaiting() ends no other.
  const auto subtitle = s.isServers() && s.waitedMs() > hintMs ? mResources::stopWaiting : s.subtitle;
  const int titleY = subtitle.empty() ? top + (boxHeight - font.getHeight()) / 2 : top + 6;
  font.drawString(g, title, middle + (s.isWaiting ? 10 : 0), titleY, mFont::CENTER);
  if (s.isWaiting)
    GameCanvas::paintLoadingIcon(middle - font.getWidth(title) / 2 - 5, titleY + font.getHeight() / 2, g, false);
  mFont::style10->drawString(g, subtitle, middle, top + 21, mFont::CENTER);
}
}  // namespace InfoDlg
