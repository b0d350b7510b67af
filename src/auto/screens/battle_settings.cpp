// The settings tab for unattended training: where to train, what to fight and what to keep away from.
#include "auto/modes/Hunt.h"
#include "auto/offline_training.h"
#include "auto/screens/TrainMapDialog.h"
#include "auto/steps/home.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "map/route.h"
#include "net/Session_ME.h"
#include "platform/mResources.h"
#include "tiles/TileMap.h"
#include "world/kinds.h"

namespace {
namespace r = mResources;
using P = Preferences;
constexpr auto tab = Settings::Battle;
// These limits also stand as text in the prompts and in the message below, which have to change
// with them.
constexpr int longestOffline = 72, farthest = 2000;
constexpr auto tooFar = "Khoảng cách phải từ 1 đến 2000.";

P& settings() { return ClientSettings::getPreferences(); }

// ---- Training while the program is closed
void toggleOffline() {
  // The switch is only useful once it has been sent, so without a connection it isn't flipped at
  // all. Otherwise the setting shown here would differ from what was last sent.
  if (!Session_ME::GetCurrent()->isConnected()) return logWarning("[OFFLINE][CLIENT] Cannot toggle while disconnected");
  // Must come before the call below, which gets no arguments and so can't be told the new state
  // directly.
  settings().AutoOffline = !settings().AutoOffline;
  SendOfflineTraining();
}

// The hours are stored in any case but sent only while offline training is on. With it off they
// wait until toggleOffline() sends them.
void askHours() {
  const auto take = [](int hours) {
    settings().AutoOfflineHours = hours;
    if (settings().AutoOffline) SendOfflineTraining();
  };
  GameCanvas::askNumber("Số giờ treo (1-72)", {1, longestOffline, "", invalidValue}, withSave(take),
                        settings().AutoOfflineHours);
}

// ---- The place
int zone() { return settings().TrainZoneId >= 0 ? settings().TrainZoneId : TileMap::getZoneId(); }

// A fixed zone and the search for an empty one exclude each other, so choosing a zone ends the
// search. Both preferences are set before ApplyZoneSetting() is called, so it finds them in
// agreement. If no zone was stored, zone() gives the one where the player stands, and switching
// the row on then keeps that one.
void keepZone(int zone) {
  settings().TrainZoneId = zone;
  settings().TanSatMapTrong = false;
  Hunt::ApplyZoneSetting();
}

// The counterpart of keepZone(). TrainZoneId is left as it is, so the fixed zone is still known
// when the player goes back to it.
void seekEmptyZone() {
  settings().TanSatMapTrong = true;
  Hunt::ApplyZoneSetting();
}

// Takes the map together with the zone, because the stored zone would otherwise still be the one
// chosen for another place.
void trainHere() {
  settings().TrainMapId = TileMap::getMapId();
  settings().TrainZoneId = TileMap::getZoneId();
  Hunt::ApplyZoneSetting();
}

// A negative id means that no map was chosen, while 0 counts as a map. The id stands before the
// name, so map 12 is shown as "12. " and its name.
std::string trainingMap() {
  const int map = settings().TrainMapId;
  return map < 0 ? "Chọn map train" : text(map, ". ", TrainMapDialog::NameOf(map));
}

// ---- Monsters by their id
template <int place>
std::string mob() {
  // An empty place shows its own label instead of a number. Places count from 0 but labels from 1,
  // so the empty place 0 reads "ID1".
  const int id = settings().mobIds[place];
  return id > 0 ? text(id) : text("ID", place + 1);
}
// The place is a template argument, so the four rows get four separate functions and the lambda
// needs no capture. Entering 0 empties the place, which mob() then shows as its label.
template <int place>
void askMob() {
  const auto take = [](int id) { settings().mobIds[place] = id; };
  GameCanvas::askNumber("ID quái (0 = để trống)", {0, Rules::highestId, "", invalidValue}, withSave(take),
                        settings().mobIds[place]);
}

constexpr auto mobHint = "ID của loại quái cần đánh; 0 là để trống.";

// Acts only when the training map is switched off: the map where the character stands then becomes
// the home map. Switching it on changes nothing here.
void onTrainingMapToggled() {
  if (!settings().TrainMapEnabled) setHomeMap(TileMap::getMapId());
}

// The rows for the empty zone and the fixed zone show opposite sides of one preference,
// TanSatMapTrong, so exactly one of them is on. Their toggles set a state rather than flip it:
// pressing the one that is already on leaves it on. The first row of the second group has neither
// a switch nor a value and serves as a heading.
const Settings rows{
    {.place = {tab, 0},
     .title = "Treo tự động",
     .hint = "Nhân vật luyện tiếp sau khi bạn thoát trò chơi, lâu nhất là số giờ này.",
     .isOn = [] { return settings().AutoOffline; },
     .toggle = toggleOffline,
     .value = [] { return text(settings().AutoOfflineHours, " giờ"); },
     .change = askHours},
    {.place = {tab, 0},
     .title = "Map train",
     .hint = "Khi tự đánh, nhân vật tìm đến bản đồ này để luyện; bấm ô dưới tên để chọn.",
     .field = &P::TrainMapEnabled,
     .changed = onTrainingMapToggled,
     .value = trainingMap,
     .change = TrainMapDialog::Open,
     .isWide = true},
    {.place = {tab, 0},
     .title = "Train tại đây",
     .hint = "Lấy bản đồ và khu vực đang đứng làm nơi luyện.",
     .value = [] { return std::string("Get"); },
     .change = trainHere},
    {.place = {tab, 0},
     .title = "Tàn sát map trống",
     .hint = &r::hintFreeZone,
     .isOn = [] { return settings().TanSatMapTrong; },
     .toggle = seekEmptyZone},
    {.place = {tab, 0},
     .title = "Khu vực:",
     .hint = "Khi tự đánh, nhân vật ở lại khu vực này; bấm vào số để đổi.",
     .isOn = [] { return !settings().TanSatMapTrong; },
     .toggle = [] { keepZone(zone()); },
     .value = [] { return text(zone()); },
     .change =
         [] {
           // A typed zone goes through keepZone() too, so entering a number also ends the search
           // for an empty zone. Zones count from 0, hence the limit of Rules::zones - 1; the
           // caption names the range as fixed text.
           GameCanvas::askNumber("Khu vực cố định (0-29)", {0, Rules::zones - 1, "", invalidValue}, withSave(keepZone),
                                 zone());
         }},
    {.place = {tab, 0},
     .title = "Né TA-TL-Boss",
     .hint = "Tránh xa quái tinh anh (TA), thủ lĩnh (TL) và boss.",
     .field = &P::AvoidEliteBoss},
    {.place = {tab, 0},
     .title = "Khoảng cách né X",
     .hint = "Khoảng cách ngang cần giữ khi né, tính bằng pixel.",
     .value = valueText<&P::AvoidDistanceX>,
     .change = [] { askValue<&P::AvoidDistanceX>("Khoảng cách né X (1-2000)", 1, farthest, tooFar); }},
    {.place = {tab, 0},
     .title = "Khoảng cách né Y",
     .hint = "Khoảng cách dọc cần giữ khi né, tính bằng pixel.",
     .value = valueText<&P::AvoidDistanceY>,
     .change = [] { askValue<&P::AvoidDistanceY>("Khoảng cách né Y (1-2000)", 1, farthest, tooFar); }},

    {.place = {tab, 1}, .title = "Cài đặt đánh quái", .hint = "Khi tự đánh: đánh những quái nào, và đánh ra sao."},
    {.place = {tab, 1}, .title = "Đánh quái thường", .hint = "Khi tự đánh, đánh quái thường.", .field = &P::IsDanhQuai},
    {.place = {tab, 1}, .title = "Đánh TA", .hint = "Khi tự đánh, đánh cả quái tinh anh (TA).", .field = &P::IsTinhAnh},
    {.place = {tab, 1}, .title = "Đánh TL", .hint = "Khi tự đánh, đánh cả quái thủ lĩnh (TL).", .field = &P::IsThuLinh},
    {.place = {tab, 1},
     .title = "Săn TA-TL",
     .hint = "Bỏ qua quái thường, chỉ đánh boss và những loại đã chọn ở trên.",
     .field = &P::SanBoss},
    {.place = {tab, 1},
     .title = "Ưu tiên boss",
     .hint = "Đánh boss, thủ lĩnh và tinh anh trước quái thường.",
     .field = &P::PriorityBoss},
    {.place = {tab, 1},
     .title = "Ưu tiên người",
     .hint = "Khi tự chọn mục tiêu, chọn người chơi trước quái.",
     .field = &P::PriorityPlayer},

    {.place = {tab, 2},
     .title = "Ẩn skill",
     .hint = "Không vẽ hiệu ứng chiêu của bạn khi tự đánh.",
     .field = &P::HideSkill},
    {.place = {tab, 2},
     .title = "Đóng băng",
     .hint = "Quái đứng yên một chỗ trên màn hình của bạn.",
     .field = &P::DongBang},
    {.place = {tab, 2},
     .title = &r::optionFiveSkills,
     .hint = &r::hintFiveSkills,
     .field = &P::AutoFiveSkills,
     .changed = [] { settings().isABuff = false; }},
    {.place = {tab, 2},
     .title = "Đánh theo ID",
     .hint = "Chỉ đánh những loại quái có ID ở bốn ô dưới đây.",
     .field = &P::DanhQuaiTheoId},
    {.place = {tab, 2}, .title = "Quái 1", .hint = mobHint, .value = mob<0>, .change = askMob<0>},
    {.place = {tab, 2}, .title = "Quái 2", .hint = mobHint, .value = mob<1>, .change = askMob<1>},
    {.place = {tab, 2}, .title = "Quái 3", .hint = mobHint, .value = mob<2>, .change = askMob<2>},
    {.place = {tab, 2}, .title = "Quái 4", .hint = mobHint, .value = mob<3>, .change = askMob<3>}};
}  // namespace
