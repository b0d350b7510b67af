/*
 * Stacks the server's countdowns in rows below the toasts and the ticker, and ends each row before
 * the controls at the right edge.
 */
#include "game/hud/hud.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "app/PelqFloatingButton.h"
#include "game/hud/TimecountDown.h"
#include "game/hud/hud_layout.h"
#include "game/hud/hud_touch.h"
#include "game/hud/status_bar.h"
#include "game/screen/GameScr.h"

namespace {
constexpr int distance = 18;
struct State {
  HUD_STATE(TAB_FIELD)
};

int countdownsTop() {
  const auto toasts = GameScr::toastRoom(), ticker = GameScr::tickerRoom();
  return std::max({GameScr::countdownsY + 15, toasts.y + toasts.h + 4, ticker.y + ticker.h + 4});
}
}  // namespace

namespace GameScr {
HUD_STATE(TAB_DEFINE)

int rowEnd(int y, int height) {
  int end = GameCanvas::width;
  // Only pieces in the right half whose height overlaps the row shorten it. For a row from 100 to
  // 118, a button starting at y 110 does, one starting at 118 doesn't.
  for (const auto& piece : {PelqFloatingButton::place(), isHudInputBlocked() ? Area{} : pageButton()})
    if (piece.x > GameCanvas::halfWidth && piece.y < y + height && y < piece.y + piece.h) end = std::min(end, piece.x);
  return end;
}

int countdownsBottom() { return countdownsTop() + getTimeCountdowns().size() * distance; }

void paintTimeCountdowns(mGraphics& g) {
  int y = countdownsTop();
  for (auto& countdown : getTimeCountdowns()) {
    if (countdown) countdown->paint(g, rowEnd(y, distance), y);
    // An empty entry keeps its row too, which matches countdownsBottom(), where the whole list is
    // counted.
    y += distance;
  }
}
}  // namespace GameScr
