// What the player can type in map chat: whole words, and words with a number right behind them ("gm22").
#include "auto/chat/ChatCommand.h"

#include <algorithm>
#include <vector>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "auto/modes/Buff.h"
#include "auto/steps/StepBeside.h"
#include "base/text.h"
#include "game/fight/auto_attack.h"
#include "game/hud/hud.h"
#include "game/hud/players_here.h"
#include "game/people/social_state.h"
#include "game/settings/settings.h"
#include "game/shop/open_shop.h"
#include "game/tasks/task_target.h"
#include "map/TileMap.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/InfoMe.h"
#include "world/ItemMap.h"
#include "world/ItemTemplate.h"
#include "world/Mob.h"
#include "world/MobTemplate.h"
#include "world/Npc.h"
#include "world/Party.h"
#include "world/Task.h"
#include "world/kinds.h"

namespace {
using Handle::Notify;
constexpr int usualStep = 50, highestRange = 32767;

struct Row {
  const char* word;
  void (*run)();
};
auto& rows() {
  static std::vector<Row> all;
  return all;
}

std::string onOff(bool isOn) { return isOn ? mResources::on : mResources::off; }
Preferences& settings() { return ClientSettings::getPreferences(); }

// ---- Whole words
void end() {
  Handle::EndAuto();
  GameScr::setAutoAttackState(0);
  GameScr::setIsTuDanh(false);
  Notify("End Auto");
}

void toggleFilter() {
  AutoLoot::ToggleOption(AutoLoot::Sell);
  Notify("Lọc đồ: " + onOff(AutoLoot::IsOn(AutoLoot::Sell)));
}

const ChatCommand words[] = {{"end", end},
                             {"e", end},
                             {"pe", end},
                             {"gosho", [] { GameScr::openShop(14); }},
                             {"f14", [] { GameScr::openShop(14); }},
                             {"f15", [] { GameScr::openShop(15); }},
                             {"f6", [] { GameScr::openShop(6); }},
                             {"f7", [] { GameScr::openShop(7); }},
                             {"f8", [] { GameScr::openShop(8); }},
                             {"f9", [] { GameScr::openShop(9); }},
                             {"lg", [] { GameScr::isLogoShown = !GameScr::isLogoShown; }},
                             {"angiaodien", [] { GameScr::setInterfaceHidden(!GameScr::isInterfaceHidden()); }},
                             {"ld", toggleFilter},
                             {"ktg", [] {}}};  // an old one: others needn't read it

// ---- Steps of the own character
void shift(const char* how, int dx, int dy, int pixels) {
  if (pixels == 0) pixels = usualStep;
  const auto own = Char::ownChar();
  Char::stepTo(own->x + dx * pixels, own->y + dy * pixels);
  Notify(text(how, pixels));
}

void goToFocus(int) {
  const auto own = Char::ownChar();
  const auto go = [](const std::string& name, int x, int y) {
    Notify("MoveTo " + name);
    Char::stepTo(x, y);
  };
  if (const auto player = own->charFocus.get()) return go(player->name, player->getX(), player->getY());
  if (const auto npc = own->npcFocus.get()) return go(npc->template_->name, npc->getX(), npc->getY());
  if (const auto mob = own->mobFocus.get()) return go(mob->getTemplate()->name, mob->homeX, mob->homeY);
  if (const auto item = own->itemFocus.get()) return go(item->template_->name, item->getX(), item->getY());
}

void goToNpc(int kind) {
  const auto npc = Char::findNearestNpc(kind);
  if (!npc) return Notify(text("Không tìm thấy NPC: ", kind));
  StepBeside(npc->x, npc->y);
  Notify(text("Act NPC: ", kind));
}

void changeZone(int zone) {
  if (const auto keeper = Char::findNearestNpc(NpcId::zoneKeeper)) StepBeside(keeper->x, keeper->y);
  Notify(text("Chuyển khu: ", zone));
  Service::GetCurrent()->changeZone(zone);
}

// ---- Other maps
void travel(int map, const std::string& notice) {
  if (map < 0 || map >= TileMap::mapNames.size()) return InfoMe::showSystemMessage("Không thể chuyển map!");
  Notify(notice);
  Handle::MoveToMap(map);
}

template <int map>
void goToSchool(int) {
  travel(map, "Next to " + TileMap::mapNames[map]);
}

void goToMap(int map) {
  const bool isKnown = map >= 0 && map < TileMap::mapNames.size();
  travel(map, isKnown ? "Đến map: " + TileMap::mapNames[map] : "");
}

void goToOrder(int kind, const char* notice) {
  const auto order = Char::findTaskOrder(kind);
  travel(order ? order->mapId : -1, notice);
}

void goThroughDoor(int door) {
  Notify(text("Next map: ", door));
  Handle::MoveToNextMap(door);
}

// ---- Modes and options
void slaughter(int mobTemplate) {
  const bool isHere = Mob::isTemplateOnMap(mobTemplate);
  Notify("Tàn sát: " + (isHere ? Mob::templateNameOnMap(mobTemplate) : "all"));
  Handle::StartTanSat(isHere ? mobTemplate : -1, -1);
}
const ChatCommand all("ts", [] { slaughter(-1); });  // template 0 only for who types the 0

void helpFromAfar(bool revives, const char* notice) {
  const auto own = Char::ownChar();
  const auto& party = GameScr::getPartyMembers();
  if (party.isEmpty() || own->getClassId() != ClassId::healer || party.elementAt(0)->charId == own->charId) return;
  Notify(notice);
  Handle::StartRemoteBuff(revives, !revives);
}

template <bool Preferences::*field>
void toggle(const char* notice) {
  auto& isOn = settings().*field;
  isOn = !isOn;
  ClientSettings::save();
  Notify(notice + onOff(isOn));
}

void setTravelPause(int pause) {
  if (pause <= 0) return Notify("Nên đặt tốc độ NextMap từ 1 đến 5000ms");
  settings().nextMapDelay = pause;
  ClientSettings::save();
  Notify(text("Tốc độ NextMap: ", pause, "ms"));
}

void toggleFight(int) {
  GameScr::setIsTuDanh(!GameScr::getIsTuDanh());
  Notify("Tự Đánh: " + onOff(GameScr::getIsTuDanh()));
}

void toggleGround(int) {
  GameScr::toggleLowGraphics();
  Notify("Xóa địa hình: " + onOff(GameCanvas::lowGraphic));
}

void toggleNearLoot(int) {
  AutoLoot::ToggleOption(AutoLoot::Near);
  Notify(AutoLoot::IsOn(AutoLoot::Near) ? text("Nhặt gần: ", AutoLoot::GetValue(AutoLoot::Near), "px")
                                        : "Nhặt toàn map: tele nhặt rồi quay lại");
}

// ---- Words with a number, 0 when there is none. The first that fits.
enum Fit { Whole, Part };
struct Numbered {
  const char* word;
  void (*run)(int number);
  Fit fit = Whole;
};
constexpr Numbered numbered[] = {
    {"u", [](int n) { shift("Khinh kông ", 0, -1, n); }},
    {"d", [](int n) { shift("Độn thổ ", 0, 1, n); }},
    {"r", [](int n) { shift("Dịch phải ", 1, 0, n); }},
    {"l", [](int n) { shift("Dịch trái ", -1, 0, n); }},
    {"g", goToFocus},
    {"npc", goToNpc},
    {"gm", goToMap},
    {"nm", goThroughDoor},
    {"hs", goToSchool<1>},
    {"hr", goToSchool<27>},
    {"oz", goToSchool<72>},
    {"kj", goToSchool<10>},
    {"sz", goToSchool<17>},
    {"tn", goToSchool<22>},
    {"lc", goToSchool<32>},
    {"ck", goToSchool<38>},
    {"eg", goToSchool<43>},
    {"os", goToSchool<48>},
    {"ts", slaughter},
    {"die",
     [](int) {
       Notify("Tự sát");
       Handle::Suicide();
     }},
    {"e", [](int) { end(); }},
    {"pe", [](int) { end(); }},
    {"bux", [](int) { helpFromAfar(false, "chỉ buff xa"); }},
    {"hsx", [](int) { helpFromAfar(true, "chỉ hsx xa"); }},
    {"buff", [](int) { Buff::ToggleLeaderAuto(); }},
    {"mnv", [](int) { travel(GameScr::getTaskMapId(), "Đến map nhiệm vụ"); }},
    {"nvhn", [](int) { goToOrder(0, "Đến map nhiệm vụ hằng ngày"); }},
    {"nvtt", [](int) { goToOrder(1, "Đến map nhiệm vụ tà thú"); }},
    {"rs",
     [](int) {
       Handle::RunSpeedOverrideOn = false;
       Notify("Reset tốc chạy");
     }},
    {"nv", [](int) { toggle<&Preferences::nhanvat>("Hiển thị nhận vật trong map: "); }, Part},
    {"ltd", [](int) { Char::gotoNpcMenu(5, 1, 0); }, Part},
    {"ak", toggleFight, Part},
    {"tdm", setTravelPause},
    {"xdh", toggleGround, Part},
    {"k", changeZone},
    {"cnhat", toggleNearLoot}};

bool isDigit(char c) { return c >= '0' && c <= '9'; }

int numberAt(const std::string& line, std::size_t from) {
  const auto end = std::find_if_not(line.begin() + long(from), line.end(), isDigit);
  const auto value = number(std::string(line.begin() + long(from), end));
  return value && *value <= INT32_MAX ? int(*value) : 0;
}

// "n100" and "c50": how far and how high it strikes, whatever the skill.
bool setRange(const std::string& line) {
  const bool isBare = line == "n" || line == "c";
  if (!isBare && (line.size() < 2 || (line[0] != 'n' && line[0] != 'c') ||
                  !(isDigit(line[1]) || line[1] == '-' || line[1] == ' ')))
    return false;
  const auto value = isBare ? std::optional<std::int64_t>(usualStep) : number(trim(line.substr(1)));
  if (!value || *value < 0 || *value > highestRange) {
    Notify("Dùng n<số> hoặc c<số> (0-32767); ví dụ n100, c50. Số 0 trả về tầm skill.");
    return true;
  }
  const bool isWidth = line[0] == 'n';
  (isWidth ? Handle::SetAttackRangeX : Handle::SetAttackRangeY)(int(*value));
  Notify((isWidth ? "Tầm đánh ngang: " : "Tầm đánh cao: ") + (*value > 0 ? text(*value) : "theo skill"));
  return true;
}

// Only with a number is it a command: many a sentence begins with an "s".
bool setSpeed(const std::string& word, int speed) {
  if (word != "s" || speed < 1) return false;
  Handle::RunSpeedOverrideOn = true;
  Handle::RunSpeedOverride = speed;
  Notify(text("Fake tốc độ chạy: ", speed));
  return true;
}
}  // namespace

ChatCommand::ChatCommand(const char* word, void (*run)()) { rows().push_back({word, run}); }

bool Handle::HandleChatCommand(const std::string& typed) {
  const auto line = toLower(trim(typed));
  if (line.empty()) return false;
  bool isKnown = false;
  for (auto& row : rows()) {
    if (line != row.word) continue;
    row.run();
    isKnown = true;
  }
  if (isKnown || setRange(line)) return true;
  const auto end = std::min(line.find_first_of(" 0123456789"), line.size());
  const auto word = line.substr(0, end);
  const int value = numberAt(line, end);
  if (setSpeed(word, value)) return true;
  for (auto& row : numbered) {
    const bool fits = row.fit == Whole ? word == row.word : word.find(row.word) != std::string::npos;
    if (!fits) continue;
    row.run(value);
    return true;
  }
  return false;
}
