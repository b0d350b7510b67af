#include "auto/PlayerActive.h"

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
// After a minute without input the player counts as away. A pause of up to 3 s is still part of walking.
constexpr int thereMs = 60000, pauseMs = 3000;
constexpr int tradeMs = 600000;  // in a trade, the player may have to wait long for the other side

struct Hands {
  std::int64_t movedAt = -pauseMs;
  int map = -1;  // the map to which the player has last moved the character
  int seenMap = -1;
};
struct Left {
  std::int64_t touchedAt = -thereMs;  // the last input before another account was shown
};

std::int64_t msSince(std::int64_t touchedAt) { return mSystem::currentTimeMillis() - touchedAt; }
std::int64_t untouchedMs() {
  return msSince(ClientManager::isOnScreen() ? GameCanvas::lastInputMs : tab<Left>().touchedAt);
}
bool isThere() { return untouchedMs() < thereMs; }

// True while the player walks or reads an NPC's menu.
bool isMoved(const Hands& s) {
  const bool isOnTheWay = GameCanvas::isLoading() || Char::isMapChangeRequested();
  const bool isTalking = GameCanvas::getMenu()->isShowing && Char::ownChar()->npcFocus && isThere();
  return TileMap::isPlayerWalking() || isTalking || (isOnTheWay && steadyMs() < s.movedAt + pauseMs);
}

// True if the player has just selected an item, an NPC or another player, because the character is about to go there. A
// selected monster doesn't count: automatic play fights it anyway.
bool hasMarked() {
  const auto own = Char::ownChar();
  return Char::isFocusLocked() && !own->mobFocus && (own->currentMove || untouchedMs() < pauseMs);
}

// Remembers the map to which the player moves the character. Tasks change maps, too, so during a task only two maps
// count: one that the player has just entered, and an arena.
void watch() {
  auto& s = tab<Hands>();
  const int map = TileMap::getMapId();
  if (isMoved(s)) s.movedAt = steadyMs();
  if (Char::isMapChangeRequested()) return;
  const bool hasCome = std::exchange(s.seenMap, map) != map;
  if (steadyMs() >= s.movedAt + pauseMs) return;
  if (hasCome || !isDoingTasks() || TileMap::isArenaMap(map)) s.map = map;
  if (hasCome) onWalkedToMap();
}

// True if the player has led the character away from its hunt or task, or if it was called to an arena.
bool isAwayFromHunt() {
  const int map = TileMap::getMapId();
  if (isDoingTasks()) return tab<Hands>().map == map;
  const auto place = home();
  const auto hunt = Handle::GetRunning<Hunt>();
  const bool isCalledAway = hunt && hunt->mapId != map && TileMap::isArenaMap(map);
  return isCalledAway || (place && place->map != map && tab<Hands>().map == map);
}

// True if something is open that automatic play mustn't disturb: a panel that a journey would close, or settings,
// because a wrong one could already spend something. The automatic upgrade closes all panels, so while it runs every
// open panel counts.
bool hasOpened() {
  if (AutoEquipmentUpgrade::IsPanelStaged()) return false;
  if (GameScr::getIsTradePanel() && untouchedMs() < tradeMs) return true;
  const bool isWriting = ClientManager::isOnScreen() && NativeTextInput::HasActiveField();
  const bool isInTheWay = AutoEquipmentUpgrade::IsActive() && (isWriting || GameScr::isAnyPanelOpen());
  return isThere() && (isInTheWay || GameScr::isPlacePanelOpen() || GameScr::getIsSettingsPanel() ||
                       GameScr::getIsDeleteItemPanel());
}

AutoStep::Result pauseWhilePlayerActs() {
  const auto mode = Handle::GetCurrentAuto();
  if (mode && mode->StaysPut()) return AutoStep::GoOn;
  watch();
  const bool isSteered = steadyMs() < tab<Hands>().movedAt + pauseMs || hasMarked(), isServed = hasOpened();
  const bool holdsBag = GameScr::getIsCharPanel();  // a change of zone would close it
  if (!isSteered && !isServed && !(isThere() && (holdsBag || isAwayFromHunt()))) return AutoStep::GoOn;
  runEvent(Moment::PlayerActive);
  TileMap::stopTravel();
  if (mode && !isSteered) GameScr::autoFightStep();
  if (mode) Handle::ShowWaitReason("bạn đang điều khiển");
  return isServed ? AutoStep::Stay : AutoStep::Items;
}
const AutoStep row{AutoStep::PlayerActive, "player at it", pauseWhilePlayerActs};
const At moments[] = {{Moment::TabTick, "player at it", watch},
                      // After a revival the character is on a map that the player hasn't chosen.
                      {Moment::Revived, "player at it", [] { tab<Hands>().movedAt = -pauseMs; }},
                      {Moment::TabLeft, "player at it", [] { tab<Left>().touchedAt = GameCanvas::lastInputMs; }}};
}  // namespace

void PauseForPlayer() {
  GameScr::endHutPick();
  tab<Hands>().movedAt = steadyMs();
}

void ResumeAutoPlay() { tab<Hands>() = {.seenMap = TileMap::getMapId()}; }
