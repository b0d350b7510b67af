#include "game/hud/hud.h"

#include "app/GameCanvas.h"
#include "game/GameScr.h"
#include "game/TimecountDown.h"
#include "game/hud_layout.h"

namespace {
constexpr int distance = 18;
struct State {
  HUD_STATE(TAB_FIELD)
};
}  // namespace

namespace GameScr {
HUD_STATE(TAB_DEFINE)

// Down the right edge.
void paintTimeCountdowns(mGraphics& g) {
  int y = countdownsY + 15;
  for (auto& countdown : getTimeCountdowns()) {
    if (countdown) countdown->paint(g, GameCanvas::width, y);
    y += distance;
  }
}
}  // namespace GameScr
