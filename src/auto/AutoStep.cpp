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
#include "world/characters/Char.h"
#include "world/vetoes.h"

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
  bool isBusy = false;  // a step of the last tick needed the character
};

// Runs the steps of one tick. True if one of them needs the character; a running mode doesn't count.
bool runSteps() {
  bool isBusy = false, isOnlyItems = false;
  for (auto& row : rows()) {
    if (row.place > AutoStep::Recovery && !isAble()) break;
    const auto isIn = [&](auto& places) { return std::ranges::count(places, row.place) > 0; };
    if (isBusy && isIn(AutoStep::needFreeCharacter)) continue;
    if (isOnlyItems && !isIn(AutoStep::itemsAndBuffs)) continue;
    auto result = row.place == AutoStep::Gate ? AutoStep::End : AutoStep::GoOn;  // the result if the step throws
    guard(row.tag, [&] { result = row.run(); });
    if (result == AutoStep::Hold || (result == AutoStep::End && row.place < AutoStep::LeaderBuff)) isBusy = true;
    if (result == AutoStep::Items) isOnlyItems = true;
    if (result == AutoStep::End || result == AutoStep::Stay) break;
  }
  return isBusy;
}

void tick() {
  guard("travel", TileMap::continueTravel);  // first, so that the steps see at once that a journey has ended
  tab<State>().isBusy = isPlaying() && runSteps();
  // Last, because the step OrderedMove calls PauseForPlayer() when the character arrives. Without that, the new map
  // wouldn't count as the player's choice, and a task would lead the character away again.
  guard("map of the player", RememberPlayersMap);
}
const At row(Moment::TabTick, "automatic play", tick);
const Veto veto{Act::UseSkill, GameScr::isAutoBusy};
}  // namespace

bool GameScr::isAutoBusy() { return TileMap::isTravelling() || tab<State>().isBusy; }

AutoStep::AutoStep(Place place, const char* tag, Run run) {
  const auto next = std::ranges::upper_bound(rows(), place, {}, &Row::place);
  rows().insert(next, {place, tag, run});
}
