/*
 * Leads the character to a map, one step at a time. goTo() is meant to be called again and again:
 * each call does a little and returns. Maps covered by ClientRegionTravel are left to TileMap; for
 * others it asks the server for a step, onReply() stores it, and later calls to goTo() carry it
 * out until the map changes. A new target or a new map discards the stored step.
 */
#include "auto/glory/GloryRoute.h"

#include <utility>

#include "auto/Auto.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/travel.h"
#include "base/environment.h"
#include "base/text.h"
#include "map/ClientRegionTravel.h"
#include "panel/GameScr.h"
#include "platform/myReader.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"

namespace {
// An attempt has 1500 ms to change the map. After three failures the step is dropped, and a new
// one is requested after 1000 ms.
constexpr int passMs = 1500, pauseMs = 1000, mostFailures = 3;
constexpr int throughNpc = 1;

void halt(Char& own) {
  own.currentMove = nullptr;
  own.mobFocus = nullptr;
  own.itemFocus = nullptr;
  own.vx = own.vy = 0;
  if (own.state >= Char::STATE_RUN && own.state <= Char::STATE_FALL) own.state = Char::STATE_STAND;
}
}  // namespace

// Clears the target too, so goTo() sets target_ again after each call.
void GloryRoute::reset() { *this = {}; }

void GloryRoute::goTo(const Ref<Auto>& mode, int map, int zone) {
  if (map != target_) {
    reset();
    target_ = map;
    TileMap::stopTravel();
  }
  // Arrived: only the zone may still differ. A negative zone means that any will do.
  if (map == TileMap::getMapId()) {
    TileMap::stopTravel();
    step_.reset();
    nextAsk_ = 0;
    tries_ = RetryLimit(mostTries);
    if (zone >= 0 && zone != TileMap::getZoneId()) ClientAutoFlow::BeginZoneChange(mode, zone);
    return;
  }
  if (Char::isMapChangeRequested()) return;
  if (ClientRegionTravel::covers(map)) {  // the program finds the way to these maps itself
    if (TileMap::travelTo(map) == TileMap::Travel::NoWay) tries_.rest();
    return;
  }
  if (step_ && step_->from != TileMap::getMapId()) {  // the character has left the map of this step
    reset();
    target_ = map;
    nextAsk_ = steadyMs() + ClientSettings::getPreferences().nextMapDelay;  // the same pause as on every journey
  }
  step_ ? followStep() : requestStep();
}

void GloryRoute::requestStep() {
  Handle::ShowWaitReason("chờ chỉ đường");
  // nextAsk_ spaces the requests and tries_ limits them; time is checked first, so waiting uses up
  // no try.
  if (steadyMs() < nextAsk_ || tries_.next(0) != RetryLimit::Ask) return;
  nextAsk_ = steadyMs() + ClientAutoFlow::answerMs;
  Service::GetCurrent()->requestGloryRoute(target_);
}

void GloryRoute::onReply(myReader& in) {
  Step s{};
  s.from = in.readInt();
  const int target = in.readInt();
  s.kind = in.readInt();
  s.next = in.readInt();
  in.readInt();
  s.x = in.readInt();
  s.y = in.readInt();
  const int left = in.readInt(), top = in.readInt(), right = in.readInt(), bottom = in.readInt();
  // The server sends the edges, the door keeps width and height: left 100 and right 160 give a
  // width of 60.
  s.door = {left, top, right - left, bottom - top};
  s.npc = in.readInt();
  s.menu = in.readInt();
  const auto said = in.readUTF();
  if (target != target_) return;  // the reply to an older request
  nextAsk_ = triedAt_ = 0;
  step_.reset();
  // A step that starts on another map is useless here. nextAsk_ is already 0, so the next call may
  // ask again at once.
  if (s.from != TileMap::getMapId()) return;
  step_ = s;
  if (!said.empty() && said != text_) InfoMe::showSystemMessage(said);
  text_ = said;
}

void GloryRoute::followStep() {
  if (triedAt_ != 0) {
    if (steadyMs() < triedAt_ + passMs) return;
    triedAt_ = 0;
    // Reached only if the character is still on the step's map, since goTo() resets the route once
    // it has left.
    if (++failures_ == mostFailures) {
      // Tells the player once per map, not after each round of three failures.
      if (std::exchange(closedDoorMap_, step_->from) != step_->from)
        InfoMe::showSystemMessage(
            text("Chưa qua được cửa từ map ", step_->from, " tới ", step_->next, ". Đang kiểm tra lại đường đi."));
      failures_ = 0;
      step_.reset();
      nextAsk_ = steadyMs() + pauseMs;
      return;
    }
  }
  if (tries_.next(0) != RetryLimit::Ask) return;
  halt(*Char::ownChar());
  if (leave(*step_)) {
    triedAt_ = steadyMs();
  } else {
    step_.reset();
    nextAsk_ = steadyMs() + pauseMs;
  }
}

// True means that an attempt was made, not that the map has changed; followStep() waits to see
// that. False: the NPC of the step isn't here.
bool GloryRoute::leave(const Step& s) {
  const auto own = Char::ownChar();
  if (s.kind == throughNpc) {
    const auto npc = Char::findNearestNpc(s.npc);
    if (!npc) return false;
    Char::stepTo(npc->x, npc->y);
    Service::GetCurrent()->selectNpcMenu(255, s.npc, s.menu, 0);
    return true;
  }
  Char::stepTo(s.x, s.y);
  // In a waypoint, the next map is requested anyway, see requestMapChangeAtExit().
  if (!s.door.holds(own->x, own->y) || own->isInWaypoint()) return true;
  // The position goes out first, so the server has it before the request to change the map.
  Service::GetCurrent()->sendMove(own->x, own->y);
  Service::GetCurrent()->requestChangeMap();
  return true;
}
