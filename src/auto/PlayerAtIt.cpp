#include "auto/PlayerAtIt.h"

#include <utility>

#include "app/GameCanvas.h"
#include "app/NativeTextInput.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/modes/Hunt.h"
#include "auto/steps/home.h"
#include "game/fight/auto_attack.h"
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
constexpr int tradeMs = 600000;                 // the other side takes its time, or is another account of the player

struct Hands {
  std::int64_t movedAt = -pauseMs;
  int map = -1;  // to which the player has led the character, or where it was moved last
  int seenMap = -1;
};
struct Left {
  std::int64_t touchedAt = -thereMs;  // before the player went on to another TAB
};

std::int64_t msSince(std::int64_t touchedAt) { return mSystem::currentTimeMillis() - touchedAt; }
std::int64_t untouchedMs() {
  return msSince(ClientManager::isOnScreen() ? GameCanvas::lastInputMs : tab<Left>().touchedAt);
}
bool isThere() { return untouchedMs() < thereMs; }

// The player walks, or reads what a townsman has to offer.
bool isMoved(const Hands& s) {
  const bool isOnTheWay = GameCanvas::isLoading() || Char::isMapChangeRequested();
  const bool isTalking = GameCanvas::getMenu()->isShowing && Char::ownChar()->npcFocus && isThere();
  return TileMap::isWalkedByHand() || isTalking || (isOnTheWay && steadyMs() < s.movedAt + pauseMs);
}

// What the player marks is about to be fetched or talked to. A monster is fought by itself.
bool hasMarked() {
  const auto own = Char::ownChar();
  return Char::isFocusLocked() && !own->mobFocus && (own->currentMove || untouchedMs() < pauseMs);
}

// Tasks lead the character from map to map: only a door that the player goes through, or an arena, takes it away from
// them.
void watch() {
  auto& s = tab<Hands>();
  const int map = TileMap::getMapId();
  if (isMoved(s)) s.movedAt = steadyMs();
  if (Char::isMapChangeRequested()) return;
  const bool hasCome = std::exchange(s.seenMap, map) != map;
  if (steadyMs() >= s.movedAt + pauseMs) return;
  if (hasCome || !isAtTasks() || TileMap::isArenaMap(map)) s.map = map;
  if (hasCome) arriveByHand();
}

// By the player, or called to an arena.
bool isAwayFromHunt() {
  const int map = TileMap::getMapId();
  if (isAtTasks()) return tab<Hands>().map == map;
  const auto place = home();
  const auto hunt = Handle::GetRunning<Hunt>();
  const bool isCalledAway = hunt && hunt->mapId != map && TileMap::isArenaMap(map);
  return isCalledAway || (place && place->map != map && tab<Hands>().map == map);
}

// What a journey would close, or a wrong tick in the settings spend; and the panel of an upgrade closes every other.
bool hasOpened() {
  if (AutoEquipmentUpgrade::IsPanelStaged()) return false;
  if (GameScr::getIsTradePanel() && untouchedMs() < tradeMs) return true;
  const bool isWriting = ClientManager::isOnScreen() && NativeTextInput::HasActiveField();
  const bool isInTheWay = AutoEquipmentUpgrade::IsActive() && (isWriting || GameScr::isAnyPanelOpen());
  return isThere() && (isInTheWay || GameScr::isPlacePanelOpen() || GameScr::getIsSettingsPanel() ||
                       GameScr::getIsDeleteItemPanel());
}

AutoStep::Result leaveToPlayer() {
  const auto mode = Handle::GetCurrentAuto();
  if (mode && mode->StaysPut()) return AutoStep::GoOn;
  watch();
  const bool isSteered = steadyMs() < tab<Hands>().movedAt + pauseMs || hasMarked(), isServed = hasOpened();
  const bool holdsBag = GameScr::getIsCharPanel();  // another zone would close it
  if (!isSteered && !isServed && !(isThere() && (holdsBag || isAwayFromHunt()))) return AutoStep::GoOn;
  runSteps(Moment::PlayerAtIt);
  TileMap::stopTravel();
  if (mode && !isSteered) GameScr::autoFightStep();
  if (mode) Handle::NoteWait("bạn đang điều khiển");
  return isServed ? AutoStep::Stay : AutoStep::Items;
}
const AutoStep row{AutoStep::PlayerAtIt, "player at it", leaveToPlayer};
const At moments[] = {{Moment::TabTick, "player at it", watch},
                      {Moment::Revived, "player at it", [] { tab<Hands>().movedAt = -pauseMs; }},  // not led there
                      {Moment::TabLeft, "player at it", [] { tab<Left>().touchedAt = GameCanvas::lastInputMs; }}};
}  // namespace

void TakeByHand() {
  GameScr::endHutPick();
  tab<Hands>().movedAt = steadyMs();
}

void HandOver() { tab<Hands>() = {.seenMap = TileMap::getMapId()}; }
