#include "auto/AutoStep.h"

#include <algorithm>
#include <vector>

#include "auto/Auto.h"
#include "auto/PlayerActive.h"
#include "auto/auto_busy.h"
#include "auto/travel.h"
#include "base/guard.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/mScreen.h"
#include "world/Char.h"

namespace {
struct Row {
  AutoStep::Place place;
  std::string_view tag;
  AutoStep::Run run;
};
auto& rows() {
  static std::vector<Row> all;
  return all;
}

bool isPlaying() {
  const auto screen = GameCanvas::getCurrentScreen();
  return ClientManager::currentContext().isLoggedIn && screen && screen->playsInBackground() && Char::peekOwnChar();
}

bool isAble() { return !GameCanvas::isLoading() && !Auto::IsCharDead(*Char::ownChar()); }

struct State {
  bool isHeld = false;  // a step of the last tick has kept the character busy
};

// Runs the steps of one tick. True if one of them keeps the character busy; a running mode doesn't count.
bool takeSteps() {
  bool isHeld = false, isOnlyItems = false;
  for (auto& row : rows()) {
    const auto isIn = [&](auto& places) { return std::ranges::find(places, row.place) != std::end(places); };
    if (isOnlyItems && !isIn(AutoStep::itemsAndBuffs)) continue;
    if (row.place > AutoStep::Recovery && !isAble()) break;
    if (isHeld && isIn(AutoStep::needFreeCharacter)) continue;
    auto result = row.place == AutoStep::Gate ? AutoStep::End : AutoStep::GoOn;  // the result if the step throws
    guard(row.tag, [&] { result = row.run(); });
    isHeld |= result == AutoStep::Hold || (result == AutoStep::End && row.place < AutoStep::LeaderBuff);
    isOnlyItems |= result == AutoStep::Items;
    if (result == AutoStep::End || result == AutoStep::Stay) break;
  }
  return isHeld;
}

void tick() {
  guard("travel", TileMap::continueTravel);  // first, so that the steps see at once that a journey has ended
  tab<State>().isHeld = isPlaying() && takeSteps();
  // Last, because the step OrderedMove calls PauseForPlayer() when the character arrives. Without that, the new map
  // wouldn't count as the player's choice, and a task would lead the character away again.
  guard("map of the player", RememberPlayersMap);
}
const At row(Moment::TabTick, "automatic play", tick);
const GameScr::AutoBusy busy([] { return tab<State>().isHeld; });
}  // namespace

AutoStep::AutoStep(Place place, const char* tag, Run run) {
  const auto next = std::ranges::upper_bound(rows(), place, {}, &Row::place);
  rows().insert(next, {place, tag, run});
}
