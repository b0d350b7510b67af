/*
 * The own game screen is made current during its update, and `shown` comes back unless that update
 * switched screens.
 */
#include "panel/game_below.h"

#include "base/guard.h"
#include "panel/GameScr.h"
#include "ui/GameCanvas.h"

void updateGameBelow(const Ref<mScreen>& shown) {
  const Ref<mScreen> game = GameScr::instance();
  {
    const InputBlock ignoreInput;
    GameCanvas::setCurrentScreen(game);
    guard("game below", [&] { game->update(); });
  }
  if (GameCanvas::getCurrentScreen() == game) GameCanvas::setCurrentScreen(shown);
}
