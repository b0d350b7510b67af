// The player's hands go before the automatic play. While he walks, talks, trades, buys or works at a smith's, or has
// gone to a village, an arena, a war or a duel, no journey and no other zone takes the account away: where it can, it
// fights on.
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/PlayerAsked.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/glory/AutoGlory.h"
#include "auto/glory/glory_fight.h"
#include "auto/modes/TanSat.h"
#include "auto/own_accounts.h"
#include "auto/steps/PartyHunt.h"
#include "auto/steps/hunt_place.h"
#include "base/text.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "world/Char.h"

namespace {
struct StayingFight : Auto {
  std::string ToString() const override { return ""; }
  void Run() override { AttackStep(-1, -1); }
  void ChangeZoneWhenNoMob(int, int) override {}
};

constexpr int longestCallMs = 3600000, longestDuelMs = 600000, longestTradeMs = 600000;

struct Call {
  int map = -1;
  int destination = -1;  // of a journey of its own to this map
  Weak<Auto> mode;       // that was running when the server led it there
  std::int64_t until = 0;
};

// To an arena or a war that it wasn't going to: its player has let the server take it there.
bool isCalledAway(const Ref<Auto>& mode) {
  auto& call = tab<Call>();
  const int map = TileMap::getMapId();
  if (call.map != map) {
    const bool isCall = call.map >= 0 && TileMap::isArenaMap(map) && !TileMap::isArenaMap(call.destination);
    call = {.map = map, .mode = isCall ? mode : nullptr, .until = steadyMs() + longestCallMs};
  }
  if (TileMap::isTravelling()) call.destination = TileMap::getTravelTarget();
  const bool isOwnPlace = mode && TileMap::isArenaMap(mode->mapId);
  return mode && !isOwnPlace && call.mode.get() == mode && steadyMs() < call.until;
}

struct Duel {
  int with = Char::nobody;
  std::int64_t until = 0;
};

// Null: there is none, or none that ends. The accounts of one window don't strike one another.
Ref<Char> findOpponent() {
  auto& duel = tab<Duel>();
  const int with = Char::ownChar()->duelCharId;
  if (duel.with != with) duel = {with, steadyMs() + longestDuelMs};
  const auto opponent = steadyMs() < duel.until ? GameScr::findCharInMap(with) : nullptr;
  return opponent && tabOf(opponent->name) < 0 ? opponent : nullptr;
}

// Whoever leaves has lost, and blows by hand count for nothing meanwhile.
AutoStep::Result fight(const Ref<Char>& opponent) {
  glory::strike(opponent);
  Handle::NoteWait(text("tỷ thí với ", opponent->name));
  return AutoStep::Items;
}

AutoStep::Result stayAndFight(const char* why) {
  StayingFight().Run();
  Handle::NoteWait(why);
  return AutoStep::Items;
}

struct Trade {
  std::int64_t until = 0;
};

// He may wait for the other side meanwhile, or look for something in another account. Later he has forgotten it.
bool isTradeOpen() {
  auto& until = tab<Trade>().until;
  const bool isOpen = GameScr::getIsTradePanel();
  if (!isOpen || (ClientManager::isOnScreen() && IsPlayerThere())) until = steadyMs() + longestTradeMs;
  return isOpen && steadyMs() < until;
}

struct Walk {
  int map = -1;
  bool isSteered = false;
};

// On foot or by a townsman, too, he gets to where he wants to be. A group follows its leader through doors.
void noticeDoor(bool isSteered) {
  auto& walk = tab<Walk>();
  if (Char::isMapChangeRequested()) return;
  const int map = TileMap::getMapId();
  const bool hasGone = walk.isSteered && walk.map != map;
  const bool wouldLeave = Handle::GetRunning<TanSat>() || PartyHunt::IsFollowing();
  if (hasGone && (!isHuntingGround(map) || wouldLeave)) BeginErrand();
  walk = {map, isSteered};
}
const At revived(Moment::Revived, "player at work", [] { tab<Walk>() = {}; });  // he hasn't walked there

AutoStep::Result leaveToPlayer() {
  const bool isTrading = isTradeOpen();
  const auto mode = Handle::GetRunning<Auto>();
  if (mode && mode->StaysPut()) return AutoStep::GoOn;
  const bool hasOwnDuels = AutoGlory::IsRunning(), isAtWar = Char::ownChar()->pkType >= Char::FACTION_4;
  const auto opponent = hasOwnDuels ? nullptr : findOpponent();
  const bool isSteered = IsPlayerSteering();
  if (mode && opponent && !isSteered) return fight(opponent);
  if (isCalledAway(mode) && (isAtWar || !hasOwnDuels)) return stayAndFight("chờ hết trận đấu");
  noticeDoor(isSteered);
  if (mode && isSteered) {
    Handle::NoteWait("bạn đang điều khiển");
    return AutoStep::Items;
  }
  if (IsPlayerOnErrand() && !AutoEquipmentUpgrade::IsActive()) {  // with what it has taken off
    if (isHuntingGround(TileMap::getMapId())) return stayAndFight("chờ bạn xong việc ở đây");
    Handle::NoteWait("chờ bạn xong việc ở làng");
    return AutoStep::Items;
  }
  const bool isAtWork = isTrading || (ClientManager::isOnScreen() && GameScr::isPlacePanelOpen() && IsPlayerThere());
  if (!isAtWork || AutoEquipmentUpgrade::IsActive()) return AutoStep::GoOn;
  if (!mode) return AutoStep::Items;  // a pass would take him away, too
  return stayAndFight(isTrading ? "chờ giao dịch" : "chờ bạn đóng bảng");
}

AutoStep::Result tick() {
  const auto result = leaveToPlayer();
  if (result == AutoStep::Items) TileMap::stopTravel();  // it may have been on its way somewhere else
  return result;
}
const AutoStep row{AutoStep::PlayerAtWork, "player at work", tick};
}  // namespace
