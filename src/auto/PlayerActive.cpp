#include "auto/PlayerActive.h"

#include <utility>

#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/auto_attack.h"
#include "auto/bag/loot_walk.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/modes/Hunt.h"
#include "auto/screens/auto_use_list.h"
#include "auto/steps/AutoMobAvoid.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "game/character/char_panel.h"
#include "game/fight/focus.h"
#include "game/goods/trade.h"
#include "game/settings/settings.h"
#include "map/route.h"
#include "panel/Panel.h"
#include "platform/mSystem.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/NativeTextInput.h"
#include "world/characters/Char.h"

namespace {
// After a minute without input the player counts as away. A pause of up to 3 s is still part of walking.
constexpr int presentMs = 60000, pauseMs = 3000;
constexpr int tradeMs = 600000;  // in a trade, the player may have to wait long for the other side

struct Steering {
  std::int64_t movedAt = -pauseMs;  // when the player has last steered the character, see isSteering()
  int chosenMap = -1;               // the map to which the player has last moved the character
  int lastMap = -1;                 // the map in the last tick, to notice a change
  bool isRecent() const { return steadyMs() < movedAt + pauseMs; }
};
struct Background {
  std::int64_t lastInputMs = -presentMs;  // the last input before another account was shown
};

std::int64_t msWithoutInput() {
  return mSystem::currentTimeMillis() -
         (ClientManager::isOnScreen() ? GameCanvas::lastInputMs : tab<Background>().lastInputMs);
}
bool isPlayerPresent() { return msWithoutInput() < presentMs; }

// True while the player walks with the keys, reads an NPC's menu, or waits for the map that the character is entering.
bool isSteering(const Steering& s) {
  const bool isOnTheWay = GameCanvas::isLoading() || Char::isMapChangeRequested();
  const bool isTalking = GameCanvas::getMenu()->isShowing && Char::ownChar()->npcFocus && isPlayerPresent();
  return TileMap::isPlayerWalking() || isTalking || (isOnTheWay && s.isRecent());
}

// True if the player has just selected an item, an NPC or another player: the character is about to go there. A
// selected monster doesn't count: automatic play fights it anyway.
bool hasJustSelected() {
  const auto own = Char::ownChar();
  return GameScr::isFocusLocked() && !own->mobFocus && (own->currentMove || msWithoutInput() < pauseMs);
}

// True if the player has led the character away from its hunt or task, or if a hunting character was called to an
// arena.
bool isAwayFromHunt() {
  const int map = TileMap::getMapId();
  const bool isChosen = tab<Steering>().chosenMap == map;
  if (isDoingTasks()) return isChosen;
  const auto place = home();
  const auto hunt = Handle::GetRunning<Hunt>();
  const bool isCalledAway = hunt && hunt->mapId != map && TileMap::isArenaMap(map);
  return isCalledAway || (isChosen && place && place->map != map);
}

// True if something is open that automatic play mustn't disturb: a trade, another panel that a journey would close, or
// the settings, because a half-changed setting could already spend something. The automatic upgrade closes all panels,
// so while it runs, every open panel and text field counts.
bool isUsingPanel() {
  if (AutoEquipmentUpgrade::IsPanelStaged()) return false;
  if (GameScr::getIsTradePanel() && msWithoutInput() < tradeMs) return true;
  const bool isWriting = ClientManager::isOnScreen() && NativeTextInput::HasActiveField();
  const bool isInTheWay = AutoEquipmentUpgrade::IsActive() && (isWriting || GameScr::isAnyPanelOpen());
  return isPlayerPresent() && (isInTheWay || GameScr::isPlacePanelOpen() || GameScr::getIsSettingsPanel() ||
                               GameScr::getIsDeleteItemPanel());
}

AutoStep::Result pauseWhilePlayerActs() {
  const auto mode = Handle::GetCurrentAuto();
  if (mode && mode->NeedsNoPlace()) return AutoStep::GoOn;
  RememberPlayersMap();
  const bool isMoving = tab<Steering>().isRecent() || hasJustSelected(), hasPanel = isUsingPanel();
  // Pause while the bag is open, because a change of zone would close it. In a background account, the player has
  // probably forgotten the open bag.
  const bool isBagOpen = GameScr::getIsCharPanel() && ClientManager::isOnScreen();
  const bool isActive = isMoving || hasPanel || (isPlayerPresent() && (isBagOpen || isAwayFromHunt()));
  if (!isActive) return AutoStep::GoOn;
  runEvent(Moment::PlayerActive);
  TileMap::stopTravel();
  if (!isMoving && !AutoMobAvoid::KeepAway() && mode) GameScr::autoFightStep();
  if (mode) Handle::ShowWaitReason("bạn đang điều khiển");
  return hasPanel ? AutoStep::Stay : AutoStep::Items;
}
const AutoStep row{AutoStep::PlayerActive, "player active", pauseWhilePlayerActs};
const At moments[] = {
    // After a revival the character is on a map that the player hasn't chosen, so don't count it as the player's walk.
    {Moment::Revived, "player active", [] { tab<Steering>().movedAt = -pauseMs; }},
    {Moment::TabLeft, "player active", [] { tab<Background>().lastInputMs = GameCanvas::lastInputMs; }}};
}  // namespace

// Remembers the map on which the player moves the character. During a task, only an arena or a map that the player has
// just entered counts: a few steps on the map of the task don't mean that the player has left the task.
void RememberPlayersMap() {
  auto& s = tab<Steering>();
  if (isSteering(s)) s.movedAt = steadyMs();
  if (Char::isMapChangeRequested()) return;
  const int map = TileMap::getMapId();
  const bool isNewMap = std::exchange(s.lastMap, map) != map;
  if (!s.isRecent()) return;
  if (isNewMap || !isDoingTasks() || TileMap::isArenaMap(map)) s.chosenMap = map;
  if (isNewMap) onWalkedToMap();
}

void PauseForPlayer() {
  GameScr::endHutPick();
  tab<Steering>().movedAt = steadyMs();
}

void ResumeAutoPlay() { tab<Steering>() = {.lastMap = TileMap::getMapId()}; }
