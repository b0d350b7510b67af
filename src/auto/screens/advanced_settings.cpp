// The advanced tab of the settings: whom to fight, what to combine, to use and to buy.
#include <algorithm>
#include <array>

#include "auto/ClientAutoFlow.h"
#include "auto/bag/item_queue.h"
#include "auto/screens/AutoPkListScreen.h"
#include "auto/steps/AutoPkRules.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "requests/Service.h"
#include "world/characters/Char.h"

namespace {
using P = Preferences;
constexpr auto tab = Settings::Advanced;
// The prompts spell these limits out as text ("tối đa 127", "1-999"), so a new limit here needs
// the same change in the captions.
constexpr int mostPoints = 127, mostItems = 999;

// Hands out a reference, so each assignment through it changes the preferences in use and not a
// copy.
P& settings() { return ClientSettings::getPreferences(); }

// ---- Players to fight
enum Targets { Monsters, Players, Both };
// Ties a stored mode to its name, so the order in the menu is free to differ from the numbers of
// the enum: the first choice shown is Both, whose value is 2.
struct Target {
  Targets mode;
  const char* name;
};
// The choices of targets, in the order in which the player sees them.
constexpr std::array targets{Target{Both, "Quái và người (ưu tiên người)"}, Target{Monsters, "Chỉ đánh quái"},
                             Target{Players, "Chỉ đánh người"}};
// The position of a name is the number kept in PkPeopleRule, so reordering these would change what
// a stored setting means. Position 0 is special: askRule() takes it as the choice to fight nobody.
const std::vector<std::string> rules{
    "Không đánh người khác", "Cừu sát", "Đồ sát", "Chỉ khi người khác bật đồ sát / cừu sát",
    "Đồ sát (luôn bật)",     "Phe"};
// The position is kept in PkMoveRule. The row below shows the second name only for exactly 1, and
// the first one for any other stored number.
const std::vector<std::string> moves{"Di chuyển theo người khác", "Chỉ đánh khi ở trong tầm"};
// Indexed by the bool PkOnlyListed: false picks the first name, true the second. The order must
// stay as it is.
const std::vector<std::string> lists{"Đánh tất cả", "Chỉ đánh trong list PK"};

// Only sends the request for the peaceful mode. It leaves the preferences alone, so the callers
// set AutoPkDanhSach themselves.
void stopFighting() { Service::GetCurrent()->setPkMode(Char::PK_NONE); }
// Fighting players makes no sense while the target is monsters only, so that mode is widened to
// Both. Players and Both already include players and stay as chosen.
void fightPlayersToo() {
  if (settings().PkTargetMode == Monsters) settings().PkTargetMode = Both;
}

// Flips the switch first and then acts on its new value. For example, switching it on with the
// target Monsters leaves the target at Both, while switching it off sends the peaceful mode and
// keeps the target for the next time.
void togglePk() {
  settings().PkRulesConfigured = true;
  settings().AutoPkDanhSach = !settings().AutoPkDanhSach;
  settings().AutoPkDanhSach ? fightPlayersToo() : stopFighting();
}

// A stored number that matches no entry gets the name of the first choice, so the row has a text
// to show even for a damaged or unknown value.
std::string targetName() {
  const auto it = std::ranges::find(targets, settings().PkTargetMode, &Target::mode);
  return (it == targets.end() ? targets.front() : *it).name;
}

// The choice of targets also sets the PK switch. Everything is changed inside the callback, so
// opening the menu alone alters nothing.
void askTargets() {
  std::vector<std::string> names;
  for (auto& target : targets) names.push_back(target.name);
  chooseFromMenu(names, [](int index) {
    settings().PkRulesConfigured = true;
    // The index is the place in the menu, not the mode, and must go through the table: index 1
    // gives Monsters, whose value is 0, and the next line then turns AutoPkDanhSach off.
    settings().PkTargetMode = targets.at(std::size_t(index)).mode;
    settings().AutoPkDanhSach = settings().PkTargetMode != Monsters;
  });
}

// Keeps the rule and the PK switch in step. Rule 0 switches PK off and sends the peaceful mode;
// any other rule switches it on and makes sure that the target mode includes players.
void askRule() {
  chooseFromMenu(rules, [](int rule) {
    settings().PkRulesConfigured = true;
    settings().PkPeopleRule = rule;
    settings().AutoPkDanhSach = rule != 0;
    rule == 0 ? stopFighting() : fightPlayersToo();
  });
}

// Changes the way of moving only. Neither the PK switch nor the target mode depends on it, so
// unlike askRule() nothing is sent or adjusted.
void askMoves() {
  chooseFromMenu(moves, [](int rule) {
    settings().PkRulesConfigured = true;
    settings().PkMoveRule = rule;
  });
}

// Turns the menu position into a bool: 1, the second name, means that only listed players are
// fought.
void askLists() {
  chooseFromMenu(lists, [](int rule) {
    settings().PkRulesConfigured = true;
    settings().PkOnlyListed = rule == 1;
  });
}

// Takes the item that reduces PK points (hlct) out of the queue of automatic use, because AutoPkRules uses it from now
// on.
void unqueueHlct() {
  // Tested because the handler also matters when the setting goes off: then the queue has to stay
  // as it is.
  if (settings().AutoHlct) ClientAutoFlow::OnItemUsed(AutoPkRules::hlct);
}

// ---- Passes
template <int P::*field>
void askCount() {
  // The preference is a template argument, so each row can name its own plain function, such as
  // askCount<&P::SoLuongCoLenh>, without a lambda that captures the field.
  askValue<field>("Số lượng mỗi lượt (1-999)", 1, mostItems);
}

// Rows with a field are bound directly to that bool. "Auto PK" has isOn and toggle instead,
// because its switch must also adjust the target mode or send a request. The rule's number is
// clamped before it is used as an index: there are six names, so a stored 9 shows the name at 5
// instead of making at() throw.
const Settings rows{
    {.place = {tab, 0},
     .title = "Auto PK",
     .hint = "Khi tự đánh, đánh cả người chơi theo các mục dưới đây. HC: điểm hiếu chiến của bạn.",
     .isOn = [] { return settings().AutoPkDanhSach; },
     .toggle = togglePk,
     .value = [] { return text("HC: ", Char::ownChar()->pkPoints); }},
    {.place = {tab, 0},
     .title = "Tàn sát",
     .hint = "Khi tự đánh: đánh quái, đánh người, hay cả hai.",
     .value = targetName,
     .change = askTargets,
     .isWide = true},
    {.place = {tab, 0},
     .title = "Kiểu đánh người",
     .hint = "Chọn những người sẽ đánh; chế độ PK cần thiết sẽ tự bật.",
     .value = [] { return rules.at(std::size_t(std::clamp(settings().PkPeopleRule, 0, int(rules.size()) - 1))); },
     .change = askRule,
     .isWide = true},
    {.place = {tab, 0},
     .title = "Kiểu đánh người 2",
     .hint = "Đuổi theo người cần đánh, hay chỉ đánh khi họ đến gần.",
     .value = [] { return moves.at(settings().PkMoveRule == 1); },
     .change = askMoves,
     .isWide = true},
    {.place = {tab, 0},
     .title = "Sẽ đánh",
     .hint = "Đánh mọi người, hay chỉ những tên trong danh sách PK.",
     .value = [] { return lists.at(settings().PkOnlyListed); },
     .change = askLists,
     .isWide = true},
    {.place = {tab, 0},
     .title = "Hiếu chiến:",
     .hint = "Dùng cỏ hoàn lương khi điểm hiếu chiến lên tới mức này.",
     .value = valueText<&P::HlctPkThreshold>,
     .change = [] { askValue<&P::HlctPkThreshold>("Điểm HC dùng HLCT (0 = khi có điểm, tối đa 127)", 0, mostPoints); }},
    {.place = {tab, 0},
     .title = "Danh sách PK / Không PK",
     .hint = "Tên những người được đánh, và những người không bao giờ bị đánh.",
     .value = [] { return std::string("Danh Sách"); },
     .change = AutoPkListScreen::Open},
    {.place = {tab, 0},
     .title = "Auto dùng HLCT",
     .hint = "Tự dùng cỏ hoàn lương (HLCT) để bớt điểm hiếu chiến.",
     .field = &P::AutoHlct,
     .changed = unqueueHlct},

    {.place = {tab, 1, 2},
     .title = "Auto TTT",
     .hint = "Cứ đủ 9 tử tinh thạch sơ (TTT) thì tự luyện thành một viên trung.",
     .field = &P::autoTTT},
    {.place = {tab, 1, 3},
     .title = "Auto TTTC",
     .hint = "Cứ đủ 9 tử tinh thạch trung thì tự luyện thành một viên cao (TTTC).",
     .field = &P::autoTTTC},
    {.place = {tab, 1, 5},
     .title = "Tự up phân thân",
     .hint = "Đánh bằng phân thân; khi phân thân hết giờ, tự gọi lại rồi đánh tiếp.",
     .field = &P::AutoCloneFarm},

    {.place = {tab, 2},
     .title = "Tự khóa nhóm",
     .hint = "Chỉ được lưu lại, chưa có tác dụng.",
     .field = &P::TuKhoaNhom},
    {.place = {tab, 2},
     .title = "Auto dùng Cổ Lệnh",
     .hint = "Tự dùng Cổ Lệnh để vào vùng đất cổ khi cần. Con số chỉ được lưu lại, chưa có tác dụng.",
     .field = &P::AutoDungCoLenh,
     .value = valueText<&P::SoLuongDungCoLenh>,
     .change = askCount<&P::SoLuongDungCoLenh>},
    {.place = {tab, 2},
     .title = "Auto mua Cổ Lệnh",
     .hint = "Hết Cổ Lệnh thì tự mua thêm; con số là số lượng mỗi lần mua.",
     .field = &P::AutoMuaCoLenh,
     .value = valueText<&P::SoLuongCoLenh>,
     .change = askCount<&P::SoLuongCoLenh>},
    {.place = {tab, 2},
     .title = "Auto dùng TTL",
     .hint = "Tự dùng Truyền Thuyết Lệnh (TTL) để lên vùng truyền thuyết khi cần. Con số chỉ được lưu lại, chưa "
             "có tác dụng.",
     .field = &P::AutoDungTruyenThuyetLenh,
     .value = valueText<&P::SoLuongDungTruyenThuyetLenh>,
     .change = askCount<&P::SoLuongDungTruyenThuyetLenh>},
    {.place = {tab, 2},
     .title = "Auto mua TTL",
     .hint = "Hết Truyền Thuyết Lệnh (TTL) thì tự mua thêm; con số là số lượng mỗi lần mua.",
     .field = &P::AutoMuaTruyenThuyetLenh,
     .value = valueText<&P::SoLuongTruyenThuyetLenh>,
     .change = askCount<&P::SoLuongTruyenThuyetLenh>},
    {.place = {tab, 2},
     .title = "Tự dùng CĐK",
     .hint = "Tự dùng lệnh vào Cấm Địa (CĐK) khi cần. Con số chỉ được lưu lại, chưa có tác dụng.",
     .field = &P::AutoDungCamDiaKhu,
     .value = valueText<&P::SoLuongDungCamDiaKhu>,
     .change = askCount<&P::SoLuongDungCamDiaKhu>},
    {.place = {tab, 2},
     .title = "Tự mua CĐK",
     .hint = "Hết lệnh vào Cấm Địa (CĐK) thì tự mua thêm; con số là số lượng mỗi lần mua.",
     .field = &P::AutoMuaCamDiaKhu,
     .value = valueText<&P::SoLuongMuaCamDiaKhu>,
     .change = askCount<&P::SoLuongMuaCamDiaKhu>}};
}  // namespace
