// Finds and runs the commands that the player types in map chat: a word, alone or with a number ("gm22", "gm 22"). This
// file has most of them; features add others by ChatCommand.h. Everything else is sent as chat.
#include "auto/chat/ChatCommand.h"

#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

#include "auto/Handle.h"
#include "auto/PlayerActive.h"
#include "auto/auto_attack.h"
#include "auto/bag/AutoLoot.h"
#include "auto/modes/Buff.h"
#include "auto/npc_menu.h"
#include "auto/steps/MoveNextTo.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "base/hook.h"
#include "base/text.h"
#include "game/fight/focus.h"
#include "game/settings/settings.h"
#include "game/shop/open_shop.h"
#include "map/route.h"
#include "panel/GameScr.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "social/chat_line.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/Party.h"
#include "world/Task.h"
#include "world/characters/Npc.h"
#include "world/characters/own_action.h"
#include "world/items/ItemMap.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"
#include "world/people.h"
#include "world/task_target.h"
#include "world/typed_values.h"

namespace {
using Handle::Notify;
// usualStep is the distance of "u", "d", "l" and "r" without a number, and the range that "n" and
// "c" set without one.
constexpr int usualStep = 50, highestRange = 32767, highestSpeed = 1000;
constexpr int highestZone = 127;  // the highest number that fits in the request
// Nine digits always fit in an int, as 999999999 is below 2147483647. A longer number makes the
// line ordinary chat.
constexpr std::size_t mostDigits = 9;

struct Row {
  const char* word;
  void (*run)();
};
// A static inside a function exists from its first use. ChatCommand objects in other files may be
// constructed before the globals of this file, and their rows still find the list ready.
auto& rows() {
  static std::vector<Row> all;
  return all;
}

std::string onOff(bool isOn) { return isOn ? mResources::on : mResources::off; }
Preferences& settings() { return ClientSettings::getPreferences(); }

// ---- Commands without a number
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

// These words are compared with the command and its digits joined, so "f14" and "f 14" both open
// shop 14, while "f20" matches nothing and goes out as chat. "e" and "pe" are also in the table
// with numbers, so that "e5" ends automatic play too.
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
                             {"ld", toggleFilter},
                             {"ktg", [] {}}};  // does nothing any more, but isn't sent as chat

// ---- Moving the character
void moveBy(const char* how, int dx, int dy, int pixels) {
  // A typed 0 can't be told from a missing number, so "u0" moves 50 like "u". y grows downwards,
  // hence -1 for "u" in the table: from y 300, "u100" leads to 200.
  if (pixels == 0) pixels = usualStep;
  const auto own = Char::ownChar();
  const int x = own->x + dx * pixels, y = own->y + dy * pixels;
  PauseForPlayer();
  // Moving sideways, step onto a hill, not into it. But a character that is already in the ground keeps its height.
  const bool isBuried = TileMap::findFreeStandY(own->x, own->y) != own->y;
  Char::stepTo(x, dx == 0 || isBuried ? y : TileMap::findFreeStandY(x, y));
  Notify(text(how, pixels));
}

// Goes to the first focus that is set, in the order player, NPC, monster, item, and does nothing
// if there is none. For a monster the goal is its home position, not the place where it is now.
void goToFocus(int) {
  const auto own = Char::ownChar();
  const auto go = [](const std::string& name, int x, int y) {
    Notify("MoveTo " + name);
    PauseForPlayer();
    if (Char::stepTo(x, y)) Char::ownChar()->state = Char::STATE_FALL;  // the target may be in the air
  };
  if (const auto player = own->charFocus.get()) return go(player->name, player->getX(), player->getY());
  if (const auto npc = own->npcFocus.get()) return go(npc->template_->name, npc->getX(), npc->getY());
  if (const auto mob = own->mobFocus.get()) return go(mob->getTemplate()->name, mob->homeX, mob->homeY);
  if (const auto item = own->itemFocus.get()) return go(item->template_->name, item->getX(), item->getY());
}

// Without a number the kind is 0, so "npc" looks for the nearest NPC of kind 0.
void goToNpc(int kind) {
  const auto npc = Char::findNearestNpc(kind);
  if (!npc) return Notify(text("Không tìm thấy NPC: ", kind));
  PauseForPlayer();
  MoveNextTo(npc->x, npc->y);
  GameScr::selectNpc(npc);
  Notify(text("Act NPC: ", kind));
}

// `index` is the position in the list of players on this map.
void goToPlayer(int index) {
  const auto player = GameScr::getCharsInMap().elementAt(index);
  // No player at this position: the command counts as handled, but nothing happens and no notice
  // appears.
  if (!player) return;
  const auto own = Char::ownChar();
  Notify(text("Goto: ", player->name));
  PauseForPlayer();
  // Near enough on both axes to act on the player: the character neither moves nor changes its
  // focus.
  if (std::abs(own->x - player->x) <= talkReach && std::abs(own->y - player->y) <= talkReach) return;
  if (Char::stepTo(player->x, player->y)) own->state = Char::STATE_FALL;
  GameScr::clearFocus();
  own->charFocus = player;  // so that Enter acts on this player
}

// A zone above 127 is refused here, before anything is sent. If the map has a zone keeper, the
// character first moves next to it; without one the request goes out all the same. The new home
// zone is set before the request.
void changeZone(int zone) {
  if (zone > highestZone) return Notify(text("Không có khu ", zone));
  if (const auto keeper = Char::findNearestNpc(NpcId::zoneKeeper)) MoveNextTo(keeper->x, keeper->y);
  Notify(text("Chuyển khu: ", zone));
  setHomeZone(zone);
  Service::GetCurrent()->changeZone(zone);
}

// ---- Other maps
void travel(int map, const std::string& notice) {
  // Both tests are needed before the trip starts: a map must exist on this server and have a name
  // in the list.
  if (!TileMap::isOnServer(map) || map >= TileMap::mapNames.size())
    return InfoMe::showSystemMessage("Không thể chuyển map!");
  Notify(notice);
  Handle::MoveToMap(map);
}

// The map is a template argument, so each school gets a plain function that fits into the table. A
// typed number is ignored: "hs5" leads to the same map as "hs".
template <int map>
void goToSchool(int) {
  travel(map, "Next to " + TileMap::mapNames[map]);
}

void goToMap(int map) {
  // The notice is built before travel() can refuse the map, so the index has to be checked here as
  // well. An unknown map passes an empty notice, which isn't shown.
  const bool isKnown = map >= 0 && map < TileMap::mapNames.size();
  travel(map, isKnown ? "Đến map: " + TileMap::mapNames[map] : "");
}

void goToOrder(int kind, const char* notice) {
  const auto order = Char::findTaskOrder(kind);
  // Without an order of this kind the map is -1, which stands for no map.
  travel(order ? order->mapId : -1, notice);
}

void goThroughDoor(int door) {
  Notify(text("Next map: ", door));
  Handle::MoveToNextMap(door);
}

// ---- Modes and options
struct Hints {
  enum { outlivesLogin };
  bool isReconnectTold = false;
};

// Tells the player, once, that automatic reconnecting is off. Otherwise an account that plays all night could be found
// at the login screen.
void warnIfNoReconnect() {
  // The order of the two conditions matters: while reconnecting is on, exchange() isn't reached
  // and the warning isn't used up. It can still appear if the player turns the option off later.
  if (ClientSettings::getPreferences().autoReconnect || std::exchange(tab<Hints>().isReconnectTold, true)) return;
  InfoMe::showSystemMessage("Auto Reconnect đang tắt: mất kết nối sẽ không tự vào lại.");
}

// -1 stands for all monsters. A template that isn't on this map also becomes -1, so "ts7" on a map
// without template 7 hunts everything there.
void startHunt(int mobTemplate) {
  warnIfNoReconnect();
  const bool isHere = Mob::isTemplateOnMap(mobTemplate);
  Notify("Tàn sát: " + (isHere ? Mob::templateNameOnMap(mobTemplate) : "all"));
  Handle::StartTanSat(isHere ? mobTemplate : -1, -1);
}
const ChatCommand all("ts", [] { startHunt(-1); });  // "ts" is for all monsters, "ts0" for template 0

void helpLeaderFromAfar(bool revives, const char* notice) {
  const auto own = Char::ownChar();
  const auto& party = GameScr::getPartyMembers();
  // Does nothing, without a notice, unless the character is a healer in a party whose first member
  // is somebody else. The first place is the leader's.
  if (party.isEmpty() || own->getClassId() != ClassId::healer || party.elementAt(0)->charId == own->charId) return;
  Notify(notice);
  Handle::StartRemoteBuff(revives);
}

// The option is given as a pointer to a member, so one template serves any bool in Preferences. It
// flips the value and saves at once.
template <bool Preferences::*field>
void toggle(const char* notice) {
  auto& isOn = settings().*field;
  isOn = !isOn;
  ClientSettings::save();
  Notify(notice + onOff(isOn));
}

void setTravelPause(int pause) {
  // "tdm" without a number arrives as 0 and so shows this hint with the allowed values.
  if (pause <= 0 || pause > TileMap::longestPauseMs) return Notify("Nên đặt tốc độ NextMap từ 1 đến 5000ms");
  settings().nextMapDelay = pause;
  ClientSettings::save();
  Notify(text("Tốc độ NextMap: ", pause, "ms"));
}

void setSpeed(int speed) {
  // "s0" gives 1 and "s5000" gives 1000. The value 0 can't be reached this way; it is what "rs"
  // sets to end the changed speed.
  TypedValues::runSpeed = std::clamp(speed, 1, highestSpeed);
  Notify(text("Fake tốc độ chạy: ", TypedValues::runSpeed));
}

// Sets the range of attacks; 0 restores the range of the skill.
void setRange(void (*set)(int), const char* notice, int range) {
  // A larger number is refused, not cut down: "n40000" leaves the range as it was and shows the
  // hint.
  if (range > highestRange) return Notify("Dùng n<số> hoặc c<số> (0-32767); ví dụ n100, c50. Số 0 trả về tầm skill.");
  set(range);
  Notify(notice + (range > 0 ? text(range) : "theo skill"));
}
void setWidth(int range) { setRange(TypedValues::setRangeX, "Tầm đánh ngang: ", range); }
void setHeight(int range) { setRange(TypedValues::setRangeY, "Tầm đánh cao: ", range); }
// The table below demands a number for "n" and "c". These rows handle the bare letters, so "n"
// means the same as "n50".
const ChatCommand usualRanges[] = {{"n", [] { setWidth(usualStep); }}, {"c", [] { setHeight(usualStep); }}};

void toggleFight(int) {
  GameScr::setIsTuDanh(!GameScr::getIsTuDanh());
  Notify("Tự Đánh: " + onOff(GameScr::getIsTuDanh()));
}

void toggleGround(int) {
  GameScr::toggleLowGraphics();
  Notify("Xóa địa hình: " + onOff(GameCanvas::lowGraphic));
}

// Switches between picking from where the character stands and loot walks over the whole map. The
// notice names the mode that holds from now on.
void toggleNearLoot(int) {
  AutoLoot::ToggleOption(AutoLoot::Near);
  Notify(AutoLoot::IsOn(AutoLoot::Near) ? text("Nhặt gần: ", AutoLoot::GetValue(AutoLoot::Near), "px")
                                        : "Nhặt toàn map: tele nhặt rồi quay lại");
}

// ---- Commands with a number, 0 if none was typed
struct Numbered {
  const char* word;
  void (*run)(int number);
  // If true, the bare word is sent as chat, because 0 would be a real choice: "k0" is a zone and
  // "gt0" the first player. For the other commands 0 means that no number was typed or that it
  // doesn't matter.
  bool needsNumber = false;
};
// Searched after the rows of ChatCommand, and the first row with the word is taken. Lambdas
// without a capture turn into plain function pointers, which keeps the table constexpr.
constexpr Numbered numbered[] = {  //
    {"u", [](int n) { moveBy("Khinh kông ", 0, -1, n); }},
    {"d", [](int n) { moveBy("Độn thổ ", 0, 1, n); }},
    {"r", [](int n) { moveBy("Dịch phải ", 1, 0, n); }},
    {"l", [](int n) { moveBy("Dịch trái ", -1, 0, n); }},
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
    {"ts", startHunt},
    {"die", [](int) { Handle::AskSuicide(); }},
    {"e", [](int) { end(); }},
    {"pe", [](int) { end(); }},
    {"bux", [](int) { helpLeaderFromAfar(false, "chỉ buff xa"); }},
    {"hsx", [](int) { helpLeaderFromAfar(true, "chỉ hsx xa"); }},
    {"buff", [](int) { Buff::ToggleLeaderAuto(); }},
    {"mnv", [](int) { travel(GameScr::getTaskMapId(), "Đến map nhiệm vụ"); }},
    {"nvhn", [](int) { goToOrder(0, "Đến map nhiệm vụ hằng ngày"); }},
    {"nvtt", [](int) { goToOrder(1, "Đến map nhiệm vụ tà thú"); }},
    {"rs",
     [](int) {
       TypedValues::runSpeed = 0;
       Notify("Reset tốc chạy");
     }},
    {"nv", [](int) { toggle<&Preferences::nhanvat>("Hiển thị nhận vật trong map: "); }},
    {"ltd", [](int) { gotoNpcMenu(5, 1, 0); }},
    {"ak", toggleFight},
    {"tdm", setTravelPause},
    {"xdh", toggleGround},
    {"k", changeZone, true},
    {"gt", goToPlayer, true},
    {"s", setSpeed, true},
    {"n", setWidth, true},
    {"c", setHeight, true},
    {"cnhat", toggleNearLoot}};

// Splits a line into the command and its number: "gm 22" is the same as "gm22". A sentence is taken as one long
// command. No command has such a name, so the line is sent as chat.
struct TypedCommand {
  std::string word, digits;
};
// Cuts at the first space or digit. "GM 22" gives "gm" and "22"; "end" has neither, so the whole
// line is the word and the digits are empty, which also passes as a number. "go 2 maps" leaves "2
// maps", which isn't a number, so the line stays in one piece.
TypedCommand parseCommand(const std::string& typed) {
  const auto line = toLower(trim(typed));
  const auto end = std::min(line.find_first_of(" 0123456789"), line.size());
  const auto digits = trim(line.substr(end));
  const bool isNumber = digits.size() <= mostDigits && digits.find_first_not_of("0123456789") == digits.npos;
  return isNumber ? TypedCommand{line.substr(0, end), digits} : TypedCommand{line, ""};
}
}  // namespace

ChatCommand::ChatCommand(const char* word, void (*run)()) { rows().push_back({word, run}); }

// Returns false if the line is to be sent as chat. Rows that match word and digits exactly come
// first, and all of them run; if there was one, the table isn't searched. That is why "ts" hunts
// all monsters through its row, while "ts0" finds no row and reaches startHunt with 0.
bool Handle::HandleChatCommand(const std::string& typed) {
  const auto [word, digits] = parseCommand(typed);
  bool isKnown = false;
  for (auto& row : rows()) {
    if (word + digits != row.word) continue;
    row.run();
    isKnown = true;
  }
  if (isKnown) return true;
  const auto row = std::ranges::find(numbered, word, &Numbered::word);
  if (row == std::end(numbered) || (row->needsNumber && digits.empty())) return false;
  row->run(int(number(digits).value_or(0)));
  return true;
}

namespace {
// Connects the handler with GameScr when the program starts, so the chat code can call it through
// runCommand.
const SetHook hook{GameScr::runCommand, Handle::HandleChatCommand};
}
