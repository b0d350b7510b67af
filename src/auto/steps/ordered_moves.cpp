// Moves that the player or automatic play orders: to another map, or to a place where the character dies.
#include <cstdlib>

#include "auto/Auto.h"
#include "auto/AutoRecovery.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "base/hook.h"
#include "base/text.h"
#include "game/people/zone_list.h"
#include "game/world_map/MapScr.h"
#include "map/route.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/reply_timeout.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/kinds.h"

namespace {
constexpr int waterfallMap = 20;
constexpr int safeAround = 200;  // in pixels; the character can't die this close to a zone keeper
constexpr int suicideMs = 1000;

struct State {
  bool isOrdered = false;
  int from = -1, target = -1;  // target -1: any map but `from`
  std::int64_t serverMoveUntil = 0;
  Ref<Dialog> wait;
  std::int64_t nextSuicide = 0;
};

void finish() {
  auto& s = tab<State>();
  s.isOrdered = false;
  s.serverMoveUntil = 0;
  GameCanvas::closeDialog(std::exchange(s.wait, nullptr));
}

// After an order to go to another map, the later steps wait until the character has arrived or the move has failed.
AutoStep::Result waitForArrival() {
  if (!tab<State>().isOrdered) return AutoStep::GoOn;
  if (TileMap::isTravelling()) return AutoStep::End;
  const auto& s = tab<State>();
  const int map = TileMap::getMapId();
  if (map == s.from && steadyMs() < s.serverMoveUntil) return AutoStep::End;
  if (s.target < 0 ? map != s.from : map == s.target) makeThisMapHome();
  finish();
  return AutoStep::GoOn;
}

void cancel() {
  if (!tab<State>().isOrdered) return;
  TileMap::stopTravel();
  finish();
}

AutoStep::Result cancelWhenDead() {
  if (Auto::IsCharDead(*Char::ownChar())) cancel();
  return AutoStep::GoOn;
}
const AutoStep steps[] = {{AutoStep::OrderedMove, "ordered move", waitForArrival},
                          {AutoStep::Recovery, "ordered move", cancelWhenDead}};

// Travels to a place of the world map. The server may take the character there at once. If it doesn't within two
// seconds, the character goes from map to map.
Routine goToPlace(int place) {
  constexpr int answerMs = 2000;
  const int from = TileMap::getMapId();
  const auto hasLeft = [from] { return TileMap::getMapId() != from; };
  Handle::WaitForServerMove();
  Service::GetCurrent()->teleportToMap(place);
  const bool isTaken = co_await until(hasLeft, answerMs);
  // If the server doesn't have the map, its reply has told the player so.
  if (!isTaken && TileMap::isOnServer(place)) Handle::MoveToMap(place);
}

void travelToPlace(int place) {
  TileMap::stopTravel();
  start(goToPlace(place));
}
const SetHook hook{GameScr::travelToPlace, travelToPlace};
const At moments[] = {{Moment::ConnectionEnded, "ordered move", cancel},
                      {Moment::Teleporting, "ordered move", Handle::WaitForServerMove}};

int floorBelow(int x, int y) {
  constexpr int steps = 240, half = TileMap::tileSize / 2;
  const int top = TileMap::snapToTileY(y);
  for (int k = 0; k < steps; k++)
    if (TileMap::hasTileBits(x, top + k * half, TileMap::TILE_GROUND)) return top + k * half;
  return top;
}

// The x of a place outside the safe range. It is on the character's side of the keeper, or on the other side if the map
// ends too soon.
int xAwayFrom(const Npc& keeper, const Char& own) {
  const int gap = std::abs(own.x - keeper.x) + safeAround;
  if (keeper.x < own.x) return own.x + safeAround < TileMap::getPixelWidth() ? own.x + safeAround : own.x - gap;
  return own.x - safeAround > 0 ? own.x - safeAround : own.x + gap;
}
}  // namespace

namespace Handle {
void MoveToMap(int map) {
  finish();
  TileMap::forgetClosedWays();
  auto& s = tab<State>();
  s.target = map;
  s.isOrdered = TileMap::travelTo(map) == TileMap::Travel::UnderWay;
  if (s.isOrdered) setHomeMap(map);
}

void WaitForServerMove() {
  finish();
  TileMap::stopTravel();
  auto& s = tab<State>();
  s.from = TileMap::getMapId();
  s.target = -1;
  s.isOrdered = true;
  s.serverMoveUntil = steadyMs() + reply_timeout::ms;
}

void MoveToNextMap(int door) {
  finish();
  TileMap::stopTravel();
  TileMap::goToWaypoint(door);
  auto& s = tab<State>();
  s.from = TileMap::getMapId();
  s.target = -1;
  s.isOrdered = TileMap::isTravelling();
  if (s.isOrdered) s.wait = GameCanvas::startWaitDlgNoCancel();
}

void Suicide() {
  auto& next = tab<State>().nextSuicide;
  if (steadyMs() < next) return;
  next = steadyMs() + suicideMs;
  AutoRecovery::NoteSuicide();
  const int right = TileMap::getPixelWidth(), bottom = TileMap::getPixelHeight();
  const auto own = Char::ownChar();
  const auto keeper = Char::findNearestNpc(NpcId::zoneKeeper);
  if (TileMap::getMapId() == waterfallMap) {
    Char::stepTo(right, bottom);
    return;
  }
  if (Char::hasItemInBag(ItemId::returnCharm) || Char::hasItemInBag(ItemId::returnScroll)) {
    Char::stepTo(keeper ? own->x : right, bottom);
    return;
  }
  const bool isSafe =
      keeper && std::abs(own->x - keeper->x) <= safeAround && std::abs(own->y - keeper->y) <= safeAround;
  if (isSafe) {
    const int x = xAwayFrom(*keeper, *own);
    Char::stepTo(x, floorBelow(x, own->y));
  }
  Char::stepTo(own->x, floorBelow(own->x, own->y));
  GameScr::requestZonesInBackground();
}

void AskSuicide() {
  GameCanvas::askFirst(text(mResources::gameMenu[20], "?"), [] {
    Notify(mResources::gameMenu[20]);
    Suicide();
  });
}
}  // namespace Handle
