#include "requests/request.h"

using namespace request;

void Service::requestGameData() { send(-28, i8(-122)); }
void Service::requestMapData() { send(-28, i8(-121)); }
void Service::requestSkillData() { send(-28, i8(-120)); }
void Service::requestItemData() { send(-28, i8(-119)); }
void Service::sendDataReady() { send(-28, i8(-101)); }

void Service::requestSmallImage(int icon) { send(-28, i8(-115), i32(icon)); }
void Service::requestMapTemplate(int map) { send(-28, i8(-109), i8(map)); }
void Service::requestMobImage(int mobTemplate) { send(-28, i8(-108), i16(mobTemplate)); }
void Service::requestEffectAutoData(int kind, int effect) { send(-28, i8(122), i8(kind), i8(effect)); }
void Service::requestEffectImage(int effect) { send(125, i8(1), i16(effect)); }
void Service::requestSkillEffectData(int effect) { send(125, i8(2), i16(effect)); }
