/*
 * Requests game data, either as a whole with a bare command or piece by piece with an id, and
 * reports when the data is ready.
 */
#include "requests/request.h"

using namespace request;

void Service::requestGameData() { send(Cmd::GameData); }
void Service::requestMapData() { send(Cmd::MapData); }
void Service::requestSkillData() { send(Cmd::SkillData); }
void Service::requestItemData() { send(Cmd::ItemData); }
void Service::sendDataReady() { send(Cmd::DataReady); }

void Service::requestSmallImage(int icon) { send(Cmd::SmallImage, i32(icon)); }
void Service::requestMapTemplate(int map) { send(Cmd::MapTemplate, i8(map)); }
void Service::requestMobImage(int mobTemplate) { send(Cmd::MobPictures, i16(mobTemplate)); }
// The kind is the leading byte, which sendComboKey() sets to 4 under the same Cmd.
void Service::requestEffectAutoData(int kind, int effect) { send(Cmd::EffectFrames, i8(kind), i8(effect)); }
// Here 1 selects the image, while 2 below selects the data of a skill effect.
void Service::requestEffectImage(int effect) { send(Cmd::EffectData, i8(1), i16(effect)); }
void Service::requestSkillEffectData(int effect) { send(Cmd::EffectData, i8(2), i16(effect)); }
