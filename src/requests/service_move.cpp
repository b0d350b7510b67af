/*
 * Sends the character's steps and its requests to change map or zone, to revive and to train
 * offline. Steps are compared with the last position sent, to avoid repeats.
 */
#include "requests/request.h"

using namespace request;

void Service::sendMove(int x, int y) {
  if (x == lastMoveX_ && y == lastMoveY_) return;
  lastMoveX_ = x;
  lastMoveY_ = y;
  send(Cmd::Step, i16(x), i16(y));
}
// After this, the same position is sent again, unless it is (0, 0).
void Service::forgetLastMove() { lastMoveX_ = lastMoveY_ = 0; }

void Service::requestChangeMap() { send(Cmd::ChangeMap); }
void Service::teleportToMap(int map) { send(Cmd::Teleport, i8(map)); }
void Service::requestZoneList() { send(Cmd::ZoneList); }
void Service::changeZone(int zone, int scrollIndex) { send(Cmd::ChangeZone, i8(zone), i8(scrollIndex)); }
void Service::returnToVillage() { send(Cmd::ReturnToVillage); }
void Service::reviveInPlace() { send(Cmd::Revive); }
void Service::setOfflineTraining(bool on, int hours) { send(Cmd::OfflineTraining, i8(on), i32(hours)); }
