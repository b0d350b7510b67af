#include "auto/PlayerAtIt.h"

#include <utility>

#include "app/GameCanvas.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/modes/Hunt.h"
#include "auto/steps/home.h"
#include "game/fight/loot_walk.h"
#include "game/panel/panel_state.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "platform/mSystem.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
constexpr int thereMs = 60000, pauseMs = 3000;  // letting go for a moment is part of walking

struct Hands {
  std::int64_t movedAt = -pauseMs;
  int map = -1;  // where he has moved it last
  int seenMap = -1;
};
struct Left {
  std::int64_t touchedAt = -thereMs;  // before he went on to another TAB
};

std::int64_t untouchedMs() {
  const auto touchedAt = ClientManager::isOnScreen() ? GameCanvas::lastInputMs : tab<Left>().touchedAt;
  return mSystem::currentTimeMillis() - touchedAt;
}

// He walks, or reads what a townsman has to offer.
bool isMoved(const Hands& s) {
  const bool isOnTheWay = GameCanvas::isLoading() || Char::isMapChangeRequested();
  const bool isTalking = GameCanvas::getMenu()->isShowing && Char::ownChar()->npcFocus && IsPlayerThere();
  return TileMap::isWalkedByHand() || isTalking || (isOnTheWay && steadyMs() < s.movedAt + pauseMs);
}

// What he marks he is about to fetch or to talk to. A monster is fought by itself.
bool hasMarked() {
  const auto own = Char::ownChar();
  return Char::isFocusLocked() && !own->mobFocus && (own->currentMove || untouchedMs() < pauseMs);
}

void watch() {
  auto& s = tab<Hands>();
  const int map = TileMap::getMapId();
  if (isMoved(s)) s.movedAt = steadyMs();
  if (Char::isMapChangeRequested()) return;
  const bool hasCome = std::exchange(s.seenMap, map) != map;
  if (steadyMs() >= s.movedAt + pauseMs) return;
  s.map = map;
  if (hasCome) followHands();
}

// By him, or called to an arena.
bool isAwayFromHunt() {
  const auto place = home();
  const int map = TileMap::getMapId();
  const auto hunt = Handle::GetRunning<Hunt>();
  const bool isCalledAway = hunt && hunt->mapId != map && TileMap::isArenaMap(map);
  return isCalledAway || (place && place->map != map && tab<Hands>().map == map);
}

AutoStep::Result leaveToPlayer() {
  const auto mode = Handle::GetRunning<Auto>();
  const bool isOwnWork = AutoEquipmentUpgrade::IsActive() || (mode && mode->StaysPut());
  if (!IsPlayerAtIt() || isOwnWork) return AutoStep::GoOn;
  TileMap::stopTravel();
  if (mode) Handle::NoteWait("bạn đang điều khiển");
  return AutoStep::Stay;
}
const AutoStep row{AutoStep::PlayerAtIt, "player at it", leaveToPlayer};
const At moments[] = {{Moment::TabTick, "player at it", watch},
                      {Moment::Revived, "player at it", HandOver},  // he hasn't taken it to where it wakes
                      {Moment::TabLeft, "player at it", [] { tab<Left>().touchedAt = GameCanvas::lastInputMs; }}};
}  // namespace

bool IsPlayerAtIt() {
  watch();
  const bool hasOpened =
      GameScr::isPlacePanelOpen() || GameScr::getIsSettingsPanel() || GameScr::getIsDeleteItemPanel();
  return steadyMs() < tab<Hands>().movedAt + pauseMs || hasMarked() ||
         (IsPlayerThere() && (hasOpened || isAwayFromHunt()));
}

void TakeByHand() {
  GameScr::endHutPick();
  tab<Hands>().movedAt = steadyMs();
}

void HandOver() { tab<Hands>() = {}; }

bool IsPlayerThere() { return untouchedMs() < thereMs; }
