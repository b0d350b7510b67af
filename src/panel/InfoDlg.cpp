#include "panel/InfoDlg.h"

#include <algorithm>

#include "base/environment.h"
#include "panel/Panel.h"
#include "panel/info_box.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/mScreen.h"

namespace {
struct State {
  std::string title = {}, subtitle = {};
  int ticksLeft = 0;
  std::int64_t waitsSince = 0;  // when the box began to wait for a reply; 0: it doesn't wait
};
constexpr int showDelayMs = 300;  // the box appears only if the reply takes longer than this
constexpr int boxWidth = 128, boxHeight = 40, padding = 10;

// In the game, the box is below the buttons at the top. It is at the upper edge while a panel is open, and on a low
// screen, where it would otherwise cover the player's character.
int topOfBox() {
  constexpr int least = 10, roomyHeight = 300;
  const auto screen = GameCanvas::getCurrentScreen();
  if (!screen || !screen->showsWorld() || GameCanvas::height < roomyHeight) return least;
  return screen->freeTop() + 4;
}

const At moments[] = {{Moment::ConnectionEnded, "notice box", InfoDlg::hide},
                      {Moment::MenuOpened, "notice box", InfoDlg::hide},
                      {Moment::MenuClosed, "notice box", InfoDlg::hide},
                      {Moment::JumpedOut, "notice box", InfoDlg::hide}};
}  // namespace

namespace InfoDlg {
bool isShow() { return tab<State>().ticksLeft > 0 || isWaiting(); }
bool isWaiting() { return tab<State>().waitsSince != 0; }

void show(const std::string& title, const std::string& subtitle, int ticks) {
  tab<State>() = {.title = title, .subtitle = subtitle, .ticksLeft = ticks};
}
void showWait(const std::string& text) {
  show(text, "", 0);
  tab<State>().waitsSince = steadyMs();
  awaited::begin(awaited::Notice);
}
void hide() {
  tab<State>() = {};
  awaited::end(awaited::Notice);
}

void update() {
  auto& s = tab<State>();
  if ((s.ticksLeft > 0 && --s.ticksLeft == 0) || (isWaiting() && !awaited::isPending(awaited::Notice))) hide();
}

void paint(mGraphics& g) {
  const auto& s = tab<State>();
  const bool isDelayed = isWaiting() && steadyMs() < s.waitsSince + showDelayMs;
  if (!isShow() || isDelayed || GameScr::getIsInfoBoxPanel()) return;
  const auto notice = TileMap::getMapNameOrNull();
  const auto& title = notice.empty() ? s.title : notice;
  auto& font = *mFont::style16;
  const int middle = GameCanvas::halfWidth, textWidth = font.getWidth(title) + (isWaiting() ? 20 : 0);
  const int w = std::max(boxWidth, std::min(textWidth + 2 * padding, GameCanvas::width - 2 * padding));
  const int top = topOfBox();
  GameCanvas::resetTranslateClip(g);
  Paint::paintFrame(middle - w / 2, top, w, boxHeight, g);
  const int titleY = s.subtitle.empty() ? top + (boxHeight - font.getHeight()) / 2 : top + 6;
  font.drawString(g, title, middle + (isWaiting() ? 10 : 0), titleY, mFont::CENTER);
  if (isWaiting())
    GameCanvas::paintLoadingIcon(middle - font.getWidth(title) / 2 - 5, titleY + font.getHeight() / 2, g, false);
  mFont::style10->drawString(g, s.subtitle, middle, top + 21, mFont::CENTER);
}
}  // namespace InfoDlg
