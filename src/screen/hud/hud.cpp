/*
 * Paints the logo and the server's countdowns, and works out how much room other pieces leave for
 * them. It also defines two chat commands, which switch the logo and the whole interface on or
 * off.
 */
#include "screen/hud/hud.h"

#include <algorithm>

#include "auto/chat/ChatCommand.h"
#include "panel/GameScr.h"
#include "platform/mGraphics.h"
#include "screen/hud/BossNotice.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_layout.h"
#include "screen/hud/hud_touch.h"
#include "screen/hud/status_bar.h"
#include "ui/GameCanvas.h"
#include "world/TimecountDown.h"

namespace {
constexpr int countdownHeight = 18;
struct State {
  HUD_STATE(TAB_FIELD)
};

int countdownsTop() {
  const auto toasts = GameScr::toastRoom(), ticker = GameScr::tickerRoom();
  // Takes the lowest of three limits, so that the list covers neither toasts nor ticker. With
  // countdownsY at 100, toasts that end at 130 and a ticker that ends at 120, it begins at 134.
  return std::max({GameScr::countdownsY + 15, toasts.y + toasts.h + 4, ticker.y + ticker.h + 4});
}

const ChatCommand commands[] = {{"lg", [] { GameScr::isLogoShown = !GameScr::isLogoShown; }},
                                {"angiaodien", [] { GameScr::setInterfaceHidden(!GameScr::isInterfaceHidden()); }}};
}  // namespace

namespace GameScr {
HUD_STATE(TAB_DEFINE)

void paintLogo(mGraphics& g) {
  static const auto logo = GameCanvas::loadImageRaw("/logo");
  const auto room = topRoom();
  const int w = mGraphics::getImageWidth(logo), h = mGraphics::getImageHeight(logo);
  const Area place{room.x + (room.w - w) / 2, room.y + 35 - h / 2, w, h};
  if (isLogoShown && w <= room.w && !BossNotice::covers(place)) g.drawImage(logo, place.x, place.y);
}

int rightEndOfRow(int y, int height) {
  int end = GameCanvas::width;
  // Only pieces in the right half that overlap the row shorten it. The page button doesn't count
  // while input is blocked.
  for (const auto& piece : {mScreen::accountStrip, isHudInputBlocked() ? Area{} : pageButton()})
    if (piece.x > GameCanvas::halfWidth && piece.y < y + height && y < piece.y + piece.h) end = std::min(end, piece.x);
  return end;
}

int countdownsBottom() { return countdownsTop() + getTimeCountdowns().size() * countdownHeight; }

void paintTimeCountdowns(mGraphics& g) {
  int y = countdownsTop();
  for (auto& countdown : getTimeCountdowns()) {
    if (countdown) countdown->paint(g, rightEndOfRow(y, countdownHeight), y);
    // Moves on even for an empty entry, so that the height agrees with countdownsBottom(), which
    // counts every entry.
    y += countdownHeight;
  }
}
}  // namespace GameScr
