#include "requests/request.h"

using namespace request;

void Service::sendMove(int x, int y) {
  if (x == lastMoveX_ && y == lastMoveY_) return;
  lastMoveX_ = x;
  lastMoveY_ = y;
  send(1, i16(x), i16(y));
}
void Service::forgetLastMove() { lastMoveX_ = lastMoveY_ = 0; }

void Service::requestChangeMap() { send(-17); }
void Service::teleportToMap(int map) { send(-30, i8(-70), i8(map)); }
void Service::requestZoneList() { send(36); }
void Service::changeZone(int zone, int scrollIndex) { send(28, i8(zone), i8(scrollIndex)); }
void Service::returnToVillage() { send(-9); }
void Service::reviveInPlace() { send(-10); }
void Service::setOfflineTraining(bool on, int hours) { send(-50, i8(on), i32(hours)); }
