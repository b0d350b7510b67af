// The settings tab for unattended training: where to train, what to fight and what to keep away from.
#include "auto/modes/TanSat.h"
#include "auto/offline_training.h"
#include "auto/screens/TrainMapDialog.h"
#include "auto/steps/AutoTrainMap.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "net/Session_ME.h"
#include "platform/mResources.h"
#include "world/kinds.h"

namespace {
namespace r = mResources;
using P = Preferences;
constexpr auto tab = Settings::Battle;
constexpr int longestOffline = 72, farthest = 2000;

P& wanted() { return ClientSettings::getPreferences(); }

// ---- Training while the program is closed
void toggleOffline() {
  if (!Session_ME::GetCurrent()->isConnected()) return logWarning("[OFFLINE][CLIENT] Cannot toggle while disconnected");
  wanted().AutoOffline = !wanted().AutoOffline;
  TellOfflineTraining();
}

void askHours() {
  const auto take = [](int hours) {
    wanted().AutoOfflineHours = hours;
    if (wanted().AutoOffline) TellOfflineTraining();
  };
  GameCanvas::askNumber("Số giờ treo (1-72)", {1, longestOffline}, saved(take), wanted().AutoOfflineHours);
}

// ---- The place
int zone() { return wanted().TrainZoneId >= 0 ? wanted().TrainZoneId : TileMap::getZoneId(); }

void keepZone(int zone) {
  wanted().TrainZoneId = zone;
  wanted().TanSatMapTrong = false;
  TanSat::TakeZone();
}

void seekEmptyZone() {
  wanted().TanSatMapTrong = true;
  TanSat::TakeZone();
}

void trainHere() {
  wanted().TrainMapId = TileMap::getMapId();
  wanted().TrainZoneId = TileMap::getZoneId();
  wanted().TrainMapEnabled = true;
  AutoTrainMap::Cancel();
  TanSat::TakeZone();
}

std::string trainingMap() {
  const int map = wanted().TrainMapId;
  return map < 0 ? "Chọn map train" : text(map, ". ", TrainMapDialog::NameOf(map));
}

// ---- Monsters by their number
template <int place>
std::string mob() {
  const int id = wanted().mobIds[place];
  return id > 0 ? text(id) : text("ID", place + 1);
}
template <int place>
void askMob() {
  const auto take = [](int id) { wanted().mobIds[place] = id; };
  GameCanvas::askNumber("ID quái (0 = để trống)", {0, Rules::highestId}, saved(take), wanted().mobIds[place]);
}

const Settings rows{
    {.place = {tab, 0},
     .name = "Treo tự động",
     .isOn = [] { return wanted().AutoOffline; },
     .toggle = toggleOffline,
     .value = [] { return text(wanted().AutoOfflineHours, " giờ"); },
     .change = askHours},
    {.place = {tab, 0},
     .name = "Map train",
     .field = &P::TrainMapEnabled,
     .changed = AutoTrainMap::Cancel,
     .value = trainingMap,
     .change = TrainMapDialog::Open,
     .isWide = true},
    {.place = {tab, 0}, .name = "Train tại đây", .value = [] { return std::string("Get"); }, .change = trainHere},
    {.place = {tab, 0},
     .name = "Tàn sát map trống",
     .isOn = [] { return wanted().TanSatMapTrong; },
     .toggle = seekEmptyZone},
    {.place = {tab, 0},
     .name = "Khu vực:",
     .isOn = [] { return !wanted().TanSatMapTrong; },
     .toggle = [] { keepZone(zone()); },
     .value = [] { return text(zone()); },
     .change =
         [] {
           GameCanvas::askNumber("Khu vực cố định (0-29)", {0, Rules::zones - 1}, saved(keepZone), zone());
         }},
    {.place = {tab, 0}, .name = "Né TA-TL-Boss", .field = &P::AvoidEliteBoss},
    {.place = {tab, 0},
     .name = "Khoảng cách né X",
     .value = shown<&P::AvoidDistanceX>,
     .change = [] { askValue<&P::AvoidDistanceX>("Khoảng cách né X (1-2000)", 1, farthest); }},
    {.place = {tab, 0},
     .name = "Khoảng cách né Y",
     .value = shown<&P::AvoidDistanceY>,
     .change = [] { askValue<&P::AvoidDistanceY>("Khoảng cách né Y (1-2000)", 1, farthest); }},

    {.place = {tab, 1}, .name = "Đánh quái thường", .field = &P::IsDanhQuai},
    {.place = {tab, 1}, .name = "Đánh TA", .field = &P::IsTinhAnh},
    {.place = {tab, 1}, .name = "Đánh TL", .field = &P::IsThuLinh},
    {.place = {tab, 1}, .name = "Săn TA-TL", .field = &P::SanBoss},
    {.place = {tab, 1}, .name = "Ưu tiên boss", .field = &P::PriorityBoss},
    {.place = {tab, 1}, .name = "Ưu tiên người", .field = &P::PriorityPlayer},
    {.place = {tab, 1}, .name = "Ẩn skill", .field = &P::HideSkill},
    {.place = {tab, 1}, .name = "Đóng băng", .field = &P::DongBang},

    {.place = {tab, 2},
     .title = &r::optionFiveSkills,
     .field = &P::AutoFiveSkills,
     .changed = [] { wanted().isABuff = false; }},
    {.place = {tab, 2}, .name = "Đánh theo ID", .field = &P::DanhQuaiTheoId},
    {.place = {tab, 2}, .name = "Quái 1", .value = mob<0>, .change = askMob<0>},
    {.place = {tab, 2}, .name = "Quái 2", .value = mob<1>, .change = askMob<1>},
    {.place = {tab, 2}, .name = "Quái 3", .value = mob<2>, .change = askMob<2>},
    {.place = {tab, 2}, .name = "Quái 4", .value = mob<3>, .change = askMob<3>}};
}  // namespace
