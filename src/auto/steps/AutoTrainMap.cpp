/*
 * Brings the character to the chosen training map and tells TanSat where to hunt. Each tick either
 * gives way to other travel, settles on the map, or continues the route. State remembers the
 * journey, its target and the mode it was begun for, so that Cancel() only stops a journey that
 * was started here.
 */
#include "auto/steps/AutoTrainMap.h"

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/modes/TanSat.h"
#include "auto/steps/AutoEntryReturn.h"
#include "auto/steps/PartyHunt.h"
#include "auto/steps/hunt_place.h"
#include "base/text.h"
#include "game/fight/auto_rules.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "ui/InfoMe.h"

namespace {
struct State {
  bool isTravelling = false;
  int target = -1;
  Ref<Auto> owner;
};

bool isWanted() {
  const auto& settings = ClientSettings::getPreferences();
  return settings.TrainMapEnabled && settings.TrainMapId >= 0 && AdvancedAuto::IsAnyAutoActive() && !isAtTasks() &&
         !TileMap::isLeftForGood(TileMap::getMapId());
}

AutoStep::Result tick() {
  auto& s = tab<State>();
  const auto mode = Handle::GetRunning<Auto>();
  const int map = ClientSettings::getPreferences().TrainMapId;
  if (!isWanted()) {
    AutoTrainMap::Cancel();
    return AutoStep::GoOn;
  }
  // These have their own places to go. Clearing the flag without stopping the travel keeps a later
  // Cancel() from ending their route.
  if (AutoEntryReturn::IsReturning() || PartyHunt::IsActive() || AutoStoneRefine::IsBusy()) {
    s.isTravelling = false;
    return AutoStep::GoOn;
  }
  if (map == TileMap::getMapId()) {
    if (s.isTravelling) TileMap::stopTravel();
    s.isTravelling = false;
    TanSat::HuntAt(map);
    return AutoStep::GoOn;
  }
  // The player has chosen another map or mode, so the old journey ends before a new one begins.
  if (s.isTravelling && (s.target != map || !(s.owner == mode))) AutoTrainMap::Cancel();
  if (TileMap::travelTo(map) == TileMap::Travel::NoWay) {
    // Forget the journey and hunt on this map, so that the mode isn't stuck without a way.
    s = {};
    TanSat::HuntHere();
    Handle::NoteWait(text("không có đường tới map ", map, AdvancedAuto::MissingPassTo(map)));
    return AutoStep::GoOn;
  }
  s = {true, map, mode};
  TanSat::HuntAt(map);
  return AutoStep::Hold;
}
const AutoStep step(AutoStep::TrainingTravel, "to the training map", tick);
}  // namespace

namespace AutoTrainMap {
void TellOfReturn() {
  const int map = ClientSettings::getPreferences().TrainMapId;
  if (map == TileMap::getMapId() || PartyHunt::IsActive() || !isWanted()) return;
  InfoMe::showSystemMessage(text("\"Map train\" đang bật: về lại map ", map));
}

void Cancel() {
  // The state is emptied first, so a second call does nothing.
  const auto s = std::exchange(tab<State>(), {});
  if (!s.isTravelling) return;
  TileMap::stopTravel();
  // If another mode runs by now, its hunting place isn't touched.
  if (s.owner == Handle::GetRunning<Auto>()) TanSat::HuntHere();
}
}  // namespace AutoTrainMap
