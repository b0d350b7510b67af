#include "ui/InfoDlg.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "game/panel/panel_state.h"
#include "map/TileMap.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/Info.h"
#include "ui/Paint.h"

namespace {
struct State {
  INFO_DLG_STATE(TAB_FIELD)
  std::string title = {};
  std::string subtitle = {};
  int delay = 0;
};
constexpr int waitTicks = 5000, quietTicks = 10;  // a quick answer shows no box at all
constexpr int boxWidth = 128, boxHeight = 40, padding = 10;
}  // namespace

namespace InfoDlg {
INFO_DLG_STATE(TAB_DEFINE)

void show(const std::string& title, const std::string& subtitle, int ticks) {
  auto& s = tab<State>();
  s.shown = true;
  s.title = title;
  s.subtitle = subtitle;
  s.delay = ticks;
}

void showWait() { showWaitMessage(mResources::pleaseWait); }
void showWaitMessage(const std::string& text) {
  show(text, "", waitTicks);
  setIsWaiting(true);
}
void hide() { tab<State>() = State(); }

void update() {
  auto& s = tab<State>();
  if (s.delay > 0 && --s.delay == 0) hide();
}

void paint(mGraphics& g) {
  const auto& s = tab<State>();
  const bool isQuiet = s.waiting && s.delay > waitTicks - quietTicks;
  if (!s.shown || isQuiet || GameScr::getIsInfoBoxPanel()) return;
  const auto notice = TileMap::getMapNameOrNull();
  const auto& title = notice.empty() ? s.title : notice;
  auto& font = *mFont::style16;
  const int middle = GameCanvas::halfWidth, textWidth = font.getWidth(title) + (s.waiting ? 20 : 0);
  const int w = std::max(boxWidth, std::min(textWidth + 2 * padding, GameCanvas::width - 2 * padding));
  const int top = Info::getCurrent() ? 26 : 10;  // below the ticker
  GameCanvas::resetTranslateClip(g);
  Paint::paintFrame(middle - w / 2, top, w, boxHeight, g);
  const int centred = top + (boxHeight - font.getHeight()) / 2;
  if (s.waiting) {
    GameCanvas::paintLoadingIcon(middle - font.getWidth(title) / 2 - 5, top + boxHeight / 2, g, false);
    font.drawString(g, title, middle + 10, centred, mFont::CENTER);
  } else if (s.subtitle.empty()) {
    font.drawString(g, title, middle, centred, mFont::CENTER);
  } else {
    font.drawString(g, title, middle, top + 6, mFont::CENTER);
    mFont::style10->drawString(g, s.subtitle, middle, top + 21, mFont::CENTER);
  }
}
}  // namespace InfoDlg
