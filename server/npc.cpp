// NPCs: their menus, and what the entries do.
#include <cstdlib>
#include <utility>

#include "rules.h"
#include "table.h"

namespace practice {
namespace {

// Turns the number of a chosen menu entry into an action. Asking an NPC sends its captions and
// records the request; the choice comes back as a bare number, which chooseEntry looks up in the
// pending submenu or else in the NPC's own menu. The text found there, such as "shop 3", goes to
// runAction. An action may offer a submenu through sendMenu or askQuestion, which store it for the
// next choice.
constexpr int chest = 4, reach = 120;

struct Submenus {  // the submenus that players were offered, by character
  std::map<int, Menu> of;
  bool isKnown = false;  // true: the client chooses without seeing the menu, so don't send it
};
struct RequestedMenus {  // the NPC whose menu a player has requested, by character
  std::map<int, int> npc;
};

// Only the horizontal distance counts, and exactly 120 is still near. The result is null if the
// NPC is too far away or not on the player's map.
const NpcKind* nearbyNpc(const Game& game, const Player& player, int id) {
  for (const Spot& npc : game.mapOf(player).npcs) {
    if (npc.what == id && std::abs(npc.x - player.x) <= reach) return &game.content.npcs.at(std::size_t(id));
  }
  return nullptr;
}

void openShop(Player& player, int type) { player.session.send(Out(Cmd::TitledPanel).s8(type).text("").text("")); }

// For an unkind server (see unkind.cpp): some NPCs open their shop at once or just say something. True: no menu is
// needed.
bool skipsMenu(Game& game, Player& player, int id, const NpcKind* npc) {
  if (!npc) return alert(player.session, "Hãy lại gần hơn."), true;
  if (npc->menu.empty()) return say(player, id, npc->greeting), true;
  const std::string& first = npc->menu[0].second;
  // A waiting task always needs the menu, since its entry would otherwise stay hidden. So does an
  // NPC whose first entry isn't a shop.
  if (!taskMenuEntry(game, player, id).empty() || !first.starts_with("shop ") || game.chance(50)) return false;
  openShop(player, wholeNumber(first.substr(5)));
  return true;
}

void onAsk(Game& game, Player& player, Reader& in) {
  const int id = in.s16();
  // An older submenu would take precedence in chooseEntry, and the next choice would be looked up
  // in the wrong menu.
  game.state<Submenus>().of.erase(player.self.id);
  game.state<RequestedMenus>().npc[player.self.id] = id;
  const NpcKind* npc = nearbyNpc(game, player, id);
  if (game.isUnkind && skipsMenu(game, player, id, npc)) return;
  Out out(Cmd::NpcMenu);  // sent even without captions, because the client waits for it
  if (npc) {
    // The task's caption goes before the NPC's own entries. chooseEntry counts on this order when
    // it shifts the number.
    if (const std::string task = taskMenuEntry(game, player, id); !task.empty()) out.text(task);
    for (const auto& [caption, action] : npc->menu) out.text(caption);
  }
  player.session.send(out);
  if (npc && !npc->greeting.empty()) say(player, id, npc->greeting);
}

void openMarket(Game& game, Player& player) {
  Menu menu;
  // The size before each insertion numbers the entries "goods 0", "goods 1" and so on, which are
  // the categories that sendMarket expects.
  for (const char* category : marketCategories) menu.emplace_back(category, "goods " + std::to_string(menu.size()));
  sendMenu(game, player, menu);
}

void sendZones(Game& game, Player& player) { handle(game, player.session, firstByte(Cmd::ZoneList), {}); }

void joinClass(Game& game, Player& player, int npc, int classId) {
  constexpr int classLevel = 5;
  if (player.self.classId != 0) return say(player, npc, "Con đã có lớp rồi.");
  if (levelOf(player.self) < classLevel) return say(player, npc, "Con hãy luyện tập tới cấp 5 rồi quay lại.");
  if (!game.content.canEnter(classId)) return say(player, npc, "Lớp này chưa mở.");
  // Two slots for the two gifts below. All refusals come before changeClass, so a refused player
  // keeps everything unchanged.
  if (countFreeSlots(player) < 2)
    return say(player, npc, "Con hãy dọn hành trang, chừa hai ô cho sách và vũ khí của lớp.");
  changeClass(game, player, classId);
  static const std::map<int, int> weapons{{1, 94}, {3, 99}, {6, 119}};
  // Each class that can be entered needs a weapon in the map, because at() throws for a missing
  // one.
  for (const int gift : {weapons.at(classId), firstBookOf(classId)}) give(game, player, {gift, 1});
  say(player, npc, "Từ nay con là học trò của lớp này.");
}

void askBeforeJoining(Game& game, Player& player, int npc, const std::string& classId) {
  // The second answer carries the class number, so choosing it leads through runAction to
  // joinClass.
  const Menu answers{{"Để sau", "later"}, {"Vào lớp", "class " + classId}};
  askQuestion(game, player, npc, "Đã vào lớp thì không đổi được nữa. Con nghĩ kỹ chưa?", answers);
}

void showClasses(Game& game, Player& player, const std::string& ids) {
  Menu menu;
  for (const std::string& id : splitText(ids, ' ')) {
    const int classId = wholeNumber(id);
    const bool isOpen = game.content.canEnter(classId);
    // A closed class keeps its action too; joinClass then refuses it with an explanation.
    menu.emplace_back(isOpen ? game.content.classes[std::size_t(classId)] : "Chưa mở", "class " + id);
  }
  sendMenu(game, player, menu);
}

void heal(Game& game, Player& player, int npc) {
  setHp(game, player, maxHp(game, player.self));
  setMp(game, player, maxMp(game, player.self));
  say(player, npc, "Xong rồi, cậu khỏe như trâu.");
}

// Splits the action at its first space: "travel 22" gives "travel" and "22", and "heal" gives an
// empty rest. An unknown word does nothing.
void runAction(Game& game, Player& player, int npc, const std::string& action) {
  const std::size_t space = action.find(' ');
  const std::string what = action.substr(0, space), rest = space == std::string::npos ? "" : action.substr(space + 1);
  if (what == "talk") return say(player, npc, rest);
  if (what == "later") return say(player, npc, "Cứ nghĩ kỹ rồi quay lại.");
  if (what == "shop") return openShop(player, wholeNumber(rest));
  if (what == "box") return openShop(player, chest);
  if (what == "code") return askForCode(player);
  if (what == "letter") return askForLetter(player);
  if (what == "heal") return heal(game, player, npc);
  if (what == "market") return openMarket(game, player);
  if (what == "goods") return sendMarket(game, player, wholeNumber(rest));
  if (what == "zones") return sendZones(game, player);
  if (what == "clan") return askClanName(game, player);
  if (what == "join") return askBeforeJoining(game, player, npc, rest);
  if (what == "school") return showClasses(game, player, rest);
  if (what == "class") return joinClass(game, player, npc, wholeNumber(rest));
  if (what == "fights") return sendFights(game, player);
  if (what == "champions") return sendChampions(game, player);
  if (what == "sword") return giveSword(game, player, npc, wholeNumber(rest));
  if (what == "clone") return playAsClone(game, player, npc);
  if (what == "take") return takeTask(game, player, npc);
  if (what == "answer") return void(answerTask(game, player, npc, wholeNumber(rest)));
  if (what == "orders") return openOrders(game, player, wholeNumber(rest));
  // The order's kind is a single digit, so "cancel 1" gives 1. runOrder returns false for words
  // that aren't its own, which lets "travel" reach the line below.
  if (!rest.empty() && runOrder(game, player, npc, what, rest[0] - '0')) return;
  if (what == "travel") return enterMap(game, player, wholeNumber(rest), player.place->zone, -1, -1);
}

void chooseEntry(Game& game, Player& player, int id, int entry, bool isDecided = false) {
  const NpcKind* npc = nearbyNpc(game, player, id);
  auto& submenus = game.state<Submenus>().of;
  const auto submenu = submenus.find(player.self.id);
  const bool isSubmenu = submenu != submenus.end();
  // A copy, because the stored submenu is erased before the action runs. Erasing it afterwards
  // would delete a new submenu that the action has just stored.
  const Menu menu = isSubmenu ? submenu->second : npc ? npc->menu : Menu();
  if (isSubmenu) submenus.erase(submenu);
  auto& asked = game.state<RequestedMenus>().npc;
  const auto open = asked.find(player.self.id);
  const bool hasAsked = open != asked.end() && open->second == id;
  if (open != asked.end()) asked.erase(open);
  // By now the submenu and the request are used up, even if the player is dead or too far away.
  if (!npc || player.dead) return;
  // Without a requested menu, the choice answers the NPC's question, if there is one.
  if (!isSubmenu && !hasAsked && answerTask(game, player, id, entry)) return;
  // The task's entry stands first, so 0 opens the task and the decrement moves the others back: 2
  // becomes 1, the NPC's second entry. In a submenu, or without a task, the number stays as it is.
  if (!isSubmenu && !taskMenuEntry(game, player, id).empty() && entry-- == 0)
    return talkAboutTask(game, player, id, isDecided);
  if (entry < int(menu.size())) runAction(game, player, id, menu[std::size_t(entry)].second);
}

// A client that knows the menus sends two choices in one request: the entry, and what to choose in its submenu.
void onChoose(Game& game, Player& player, Reader& in) {
  constexpr int closed = 1, decided = -1;  // closed without a choice; chosen without seeing the menu
  const int kind = in.s8(), id = in.u8(), entry = in.u8(), option = in.u8();
  if (kind == closed) return;
  auto& submenus = game.state<Submenus>();
  // Set before the first choice, so that a submenu it opens is stored but not sent.
  submenus.isKnown = kind == decided || option > 0;
  chooseEntry(game, player, id, entry, kind == decided);
  // The flag is cleared before the second choice, so a further menu opened by that choice is sent
  // normally. Without a stored submenu, the option is ignored.
  if (std::exchange(submenus.isKnown, false) && submenus.of.count(player.self.id))
    chooseEntry(game, player, id, option);
}

void onOption(Game& game, Player& player, Reader& in) {
  const int id = in.u8(), entry = in.u8();
  chooseEntry(game, player, id, entry);
}

const InGameHandlers rows{{Cmd::NpcMenu, onAsk}, {Cmd::NpcChoice, onChoose}, {Cmd::Task, onOption}};

}  // namespace

void say(Player& player, int npc, const std::string& text) {
  player.session.send(Out(Cmd::NpcSpeech).s16(npc).text(text));
}

void askQuestion(Game& game, Player& player, int npc, const std::string& text, const Menu& menu) {
  auto& submenus = game.state<Submenus>();
  // Stored before the early return, because onChoose needs the answers even when the client
  // doesn't have to see them. Any earlier submenu of the player is replaced.
  submenus.of[player.self.id] = menu;
  if (submenus.isKnown) return;
  Out out(Cmd::NpcOptions);
  out.s16(npc).text(text).s8(int(menu.size()));
  for (const auto& [caption, action] : menu) out.text(caption);
  player.session.send(out);
}

void sendMenu(Game& game, Player& player, const Menu& menu) {
  auto& submenus = game.state<Submenus>();
  submenus.of[player.self.id] = menu;
  if (submenus.isKnown) return;
  Out out(Cmd::ServerMenu);
  for (const auto& [caption, action] : menu) out.text(caption);
  player.session.send(out);
}
}  // namespace practice
