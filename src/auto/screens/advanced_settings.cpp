// The advanced tab of the settings: whom to fight, what to combine, to use and to buy.
#include <algorithm>
#include <array>

#include "auto/ClientAutoFlow.h"
#include "auto/screens/AutoPkListScreen.h"
#include "auto/steps/AutoPkRules.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "requests/Service.h"
#include "world/Char.h"

namespace {
using P = Preferences;
constexpr auto tab = Settings::Advanced;
constexpr int mostPoints = 127, mostItems = 999;

P& wanted() { return ClientSettings::getPreferences(); }

// ---- Players to fight
enum Targets { Monsters, Players, Both };
// In the order in which they are offered.
struct Target {
  Targets mode;
  const char* name;
};
constexpr std::array targets{Target{Both, "Quái và người (ưu tiên người)"}, Target{Monsters, "Chỉ đánh quái"},
                             Target{Players, "Chỉ đánh người"}};
const std::vector<std::string> rules{
    "Không đánh người khác", "Cừu sát", "Đồ sát", "Chỉ khi người khác bật đồ sát / cừu sát",
    "Đồ sát (luôn bật)",     "Phe"};
const std::vector<std::string> moves{"Di chuyển theo người khác", "Chỉ đánh khi ở trong tầm"};
const std::vector<std::string> lists{"Đánh tất cả", "Chỉ đánh trong list PK"};

void stopFighting() { Service::GetCurrent()->setPkMode(Char::PK_NONE); }
void fightPlayersToo() {
  if (wanted().PkTargetMode == Monsters) wanted().PkTargetMode = Both;
}

void togglePk() {
  wanted().PkRulesConfigured = true;
  wanted().AutoPkDanhSach = !wanted().AutoPkDanhSach;
  wanted().AutoPkDanhSach ? fightPlayersToo() : stopFighting();
}

std::string targetName() {
  const auto it = std::ranges::find(targets, wanted().PkTargetMode, &Target::mode);
  return (it == targets.end() ? targets.front() : *it).name;
}

void askTargets() {
  std::vector<std::string> names;
  for (auto& target : targets) names.push_back(target.name);
  choose(names, [](int index) {
    wanted().PkRulesConfigured = true;
    wanted().PkTargetMode = targets.at(std::size_t(index)).mode;
    wanted().AutoPkDanhSach = wanted().PkTargetMode != Monsters;
  });
}

void askRule() {
  choose(rules, [](int rule) {
    wanted().PkRulesConfigured = true;
    wanted().PkPeopleRule = rule;
    wanted().AutoPkDanhSach = rule != 0;
    rule == 0 ? stopFighting() : fightPlayersToo();
  });
}

void askMoves() {
  choose(moves, [](int rule) {
    wanted().PkRulesConfigured = true;
    wanted().PkMoveRule = rule;
  });
}

void askLists() {
  choose(lists, [](int rule) {
    wanted().PkRulesConfigured = true;
    wanted().PkOnlyListed = rule == 1;
  });
}

// What automatic use has queued of it is the PK rules' business from now on.
void leaveHlctToItsStep() {
  if (wanted().AutoHlct) ClientAutoFlow::OnItemUsed(AutoPkRules::hlct);
}

// ---- Items that open an area
template <int P::*field>
void askCount() {
  askValue<field>("Số lượng mỗi lượt (1-999)", 1, mostItems);
}

const Settings rows{
    {.place = {tab, 0},
     .name = "Auto PK",
     .isOn = [] { return wanted().AutoPkDanhSach; },
     .toggle = togglePk,
     .value = [] { return text("HC: ", Char::ownChar()->pkPoints); }},
    {.place = {tab, 0}, .name = "Tàn sát", .value = targetName, .change = askTargets, .isWide = true},
    {.place = {tab, 0},
     .name = "Kiểu đánh người",
     .value = [] { return rules.at(std::size_t(std::clamp(wanted().PkPeopleRule, 0, int(rules.size()) - 1))); },
     .change = askRule,
     .isWide = true},
    {.place = {tab, 0},
     .name = "Kiểu đánh người 2",
     .value = [] { return moves.at(wanted().PkMoveRule == 1); },
     .change = askMoves,
     .isWide = true},
    {.place = {tab, 0},
     .name = "Sẽ đánh",
     .value = [] { return lists.at(wanted().PkOnlyListed); },
     .change = askLists,
     .isWide = true},
    {.place = {tab, 0},
     .name = "Danh sách PK / Không PK",
     .value = [] { return std::string("Danh Sách"); },
     .change = AutoPkListScreen::Open},
    {.place = {tab, 0}, .name = "Auto dùng HLCT", .field = &P::AutoHlct, .changed = leaveHlctToItsStep},
    {.place = {tab, 0},
     .name = "Hiếu chiến:",
     .value = shown<&P::HlctPkThreshold>,
     .change = [] { askValue<&P::HlctPkThreshold>("Điểm HC dùng HLCT (0 = khi có điểm, tối đa 127)", 0, mostPoints); }},

    {.place = {tab, 1, 2}, .name = "Auto TTT", .field = &P::autoTTT},
    {.place = {tab, 1, 3}, .name = "Auto TTTC", .field = &P::autoTTTC},
    {.place = {tab, 1, 5}, .name = "Tự up phân thân", .field = &P::AutoCloneFarm},

    {.place = {tab, 2}, .name = "Auto dùng Cổ Lệnh", .field = &P::AutoDungCoLenh},
    {.place = {tab, 2},
     .name = "Auto mua Cổ Lệnh",
     .field = &P::AutoMuaCoLenh,
     .value = shown<&P::SoLuongCoLenh>,
     .change = askCount<&P::SoLuongCoLenh>},
    {.place = {tab, 2}, .name = "Auto dùng TTL", .field = &P::AutoDungTruyenThuyetLenh},
    {.place = {tab, 2},
     .name = "Auto mua TTL",
     .field = &P::AutoMuaTruyenThuyetLenh,
     .value = shown<&P::SoLuongTruyenThuyetLenh>,
     .change = askCount<&P::SoLuongTruyenThuyetLenh>},
    {.place = {tab, 2}, .name = "Tự dùng CĐK", .field = &P::AutoDungCamDiaKhu},
    {.place = {tab, 2},
     .name = "Tự mua CĐK",
     .field = &P::AutoMuaCamDiaKhu,
     .value = shown<&P::SoLuongMuaCamDiaKhu>,
     .change = askCount<&P::SoLuongMuaCamDiaKhu>}};
}  // namespace
