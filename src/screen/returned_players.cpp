/*
 * Notes on each player when they left the view, and collects those who are back into a single
 * request for the current tab.
 */
#include "screen/returned_players.h"

#include "panel/GameScr.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"

namespace {
constexpr int awayMs = 10000, requestPauseMs = 10000;

struct State {
  std::int64_t lastRequest = 0;
};
}  // namespace

void GameScr::requestReturnedPlayers() {
  if (!Service::GetCurrent()->isOnGprs()) return;
  auto& s = tab<State>();
  const auto now = mSystem::currentTimeMillis();
  MyVector<Char> returned;
  for (auto& player : getCharsInMap()) {
    const bool isAway = !player->isInView();
    // The time is set only in the tick in which the player leaves. Out at 5000 and back at 16000
    // makes 11000 ms, which is enough; back at 15000 is exactly 10000 and isn't.
    if (isAway && !player->wasOutOfView) player->outOfViewSince = now;
    const bool isBack = player->wasOutOfView && !isAway && now - player->outOfViewSince > awayMs;
    // The last request was too recent. Leave wasOutOfView set, so that a later tick requests this player.
    if (isBack && now - s.lastRequest <= requestPauseMs) continue;
    if (isBack) returned.addElement(player);
    player->wasOutOfView = isAway;
  }
  if (returned.isEmpty()) return;
  Service::GetCurrent()->requestCharsInfo(returned);
  // Set only after a request was really sent, so ticks without returning players don't prolong the
  // pause.
  s.lastRequest = now;
}
