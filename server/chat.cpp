// Chat on the map, in the world, in a party, in a clan and between two players. A line may contain a voice message or a
// link to an item. Lines on the map that begin with "/" are commands for trying things out; "/help" lists them.
#include <algorithm>

#include "rules.h"
#include "table.h"

namespace practice {
namespace {

// Source 0 is the bag, 1 the chest and 2 the worn items. The slot found may be empty, so callers
// have to check the item as well as the pointer.
const Item* linkedItem(const Player& player, int source, std::size_t index) {
  const Character& c = player.self;
  if (source == 0 && index < c.bag.size()) return &c.bag[index];
  if (source == 1 && index < c.box.size()) return &c.box[index];
  if (source == 2 && index < c.worn.size()) return &c.worn[index];
  return nullptr;
}

// Writes the part after the text of a line: the speaker's level and head, then the linked item and the voice message,
// if there are any.
Out& writeTail(Out& out, const Game& game, const Player& player, Reader& in) {
  out.s16(levelOf(player.self)).s16(headOf(game, player.self));
  // A link takes three bytes: a flag and two numbers for the list and the slot. If fewer are left
  // nothing is read here, and they go to the voice part.
  const Item* item = in.left() >= 3 && in.flag() ? linkedItem(player, in.u8() % 3, std::size_t(in.u8())) : nullptr;
  // A link to an empty slot is sent like no link at all.
  out.flag(item && *item);
  if (item && *item) {
    const ItemKind& kind = game.content.item(item->kind);
    out.s16(item->kind).s32(item->count).flag(item->locked).s8(item->upgrade).s8(0).s64(-1).s32(0);
    // The options belong to the kind, not to this one item. Their number comes first so that the
    // reader knows where they end.
    out.u8(int(kind.options.size()));
    for (const auto& [option, value] : kind.options) out.u8(option).s32(value);
  }
  // Everything still unread is the voice message, so this must be the last read. One byte or less
  // counts as no voice, and a single 0 is written in its place.
  const std::string voice = in.bytes(int(in.left()));
  return voice.size() > 1 ? out.raw(voice) : out.u8(0);
}

// The caller must have read the text already, because the tail is taken from where the reader
// stands now.
Out chatMessage(Cmd channel, const Game& game, const Player& player, const std::string& text, Reader& in) {
  Out out(channel);
  writeTail(out.text(player.self.name).text(text), game, player, in);
  return out;
}

// The lock is on the account, so it covers all its characters. The time is in milliseconds: 30
// seconds adds 30000. The player is not thrown out by this.
void lockOut(Game& game, Player& player, int seconds) {
  Session& session = player.session;
  game.lockedOut[session.account] = game.now + seconds * 1000LL;
  alert(session, "Bạn chỉ có thể vào lại game sau " + std::to_string(seconds) + " giây nữa");
}

// Gives the exp of one level at a time, up to the wanted level or the highest one. The loop ends
// only because each gift is enough to raise the level. A level below the present one does nothing.
void raiseLevel(Game& game, Player& player, int level) {
  while (levelOf(player.self) < std::min(level, levelCount - 1)) {
    gainExp(game, player, int(expForLevel(levelOf(player.self))));
  }
}

// The zone number stays the same on the new map. A dead player or an unknown map number is ignored
// without a message.
void travel(Game& game, Player& player, int map) {
  if (!player.dead && game.content.maps.count(map)) enterMap(game, player, map, player.place->zone, -1, -1);
}

void enterClass(Game& game, Player& player, int id) {
  if (game.content.canEnter(id)) changeClass(game, player, id);
}

void giveItem(Game& game, Player& player, int kind) {
  // The range is tested first, because the name can only be looked up for a number in the list. A
  // number whose name is empty counts as no item.
  const bool exists = kind >= 0 && kind < int(game.content.items.size()) && !game.content.item(kind).name.empty();
  if (!exists) return alert(player.session, "Không có vật phẩm số này.");
  if (!give(game, player, {kind, 1})) alert(player.session, "Hành trang đầy.");
}

// Sets the upgrade of the first item in the bag that can be worn.
void upgradeFirstItem(Game& game, Player& player, int upgrade) {
  auto& bag = player.self.bag;
  const auto item = std::find_if(bag.begin(), bag.end(),
                                 [&](const Item& thing) { return thing && game.content.item(thing.kind).isWorn(); });
  // The range is the one promised in the help text of /upgrade. Outside it, or with nothing to
  // wear in the bag, nothing changes.
  if (item == bag.end() || upgrade < 0 || upgrade > 16) return;
  item->upgrade = upgrade;
  player.session.send(Out(Cmd::Transfer).u8(int(item - bag.begin())).s8(upgrade));
}

// All commands have the same signature, so the table can hold plain function pointers. Those
// without a number get one too and ignore it.
struct ChatCommand {
  const char* word;
  const char* number;  // "N" if the command takes a number
  const char* help;
  void (*run)(Game&, Player&, int);
};

// A new row is all a command needs: the search and the help text both go through this table, and
// the help keeps its order.
const ChatCommand chatCommands[] = {
    {"/level", "N", "lên cấp N", raiseLevel},
    {"/class", "N", "vào lớp N: 0 chưa có, 1 kiếm, 3 trượng, 6 quạt", enterClass},
    {"/tasks", "N", "xong N nhiệm vụ đầu", skipTasks},
    {"/item", "N", "nhận vật phẩm số N", giveItem},
    {"/upgrade", "N", "trang bị đầu tiên trong hành trang thành +N (0-16)", upgradeFirstItem},
    {"/map", "N", "đến bản đồ số N", travel},
    {"/shut", "N", "các cửa sang bản đồ N đóng, hoặc mở trở lại", shutMap},
    {"/mail", "N", "nhận N thư", sendTestLetters},
    {"/boss", "N", "gọi boss sau N giây", callBoss},
    {"/clone", "N", "gọi phân thân trong N giây", callClone},
    {"/pk", "N", "0 thường, 1 phe, 3 đồ sát", setFightMode},
    {"/duel", "", "người gần nhất mời tỷ thí", beChallenged},
    {"/hunt", "", "người gần nhất cừu sát", beHunted},
    {"/party", "", "lập nhóm với mọi người ở đây", [](Game& game, Player& player, int) { gatherParty(game, player); }},
    {"/die", "", "chết", [](Game& game, Player& player, int) { kill(game, player); }},
    {"/wait", "N", "bị khóa đăng nhập N giây", lockOut},
    {"/fresh", "", "tải lại dữ liệu trò chơi",
     [](Game&, Player& player, int) { player.session.send(Out(Cmd::ClearCache)); }},
    {"/unkind", "", "máy chủ khó tính, hoặc dễ tính trở lại",
     [](Game& game, Player& player, int) {
       // The switch is in the game, not the player, so it counts for everybody until someone uses
       // the command again.
       game.isUnkind = !game.isUnkind;
       notice(player, game.isUnkind ? "Máy chủ khó tính" : "Máy chủ dễ tính");
     }},
    {"/bye", "", "máy chủ ngắt kết nối", [](Game&, Player& player, int) { player.session.closing = true; }},
};

// Returns true for every line that begins with "/", even with an unknown word, so such lines don't
// appear in the chat.
bool runChatCommand(Game& game, Player& player, const std::string& text) {
  if (text.empty() || text[0] != '/') return false;
  const std::vector<std::string> words = splitText(text, ' ');
  // "/item 35" gives 35. A missing number, a minus sign, other letters or more than six digits
  // give 0, and the command still runs with it.
  const int value =
      words.size() > 1 && words[1].find_first_not_of("0123456789") == std::string::npos && words[1].size() < 7
          ? wholeNumber(words[1])
          : 0;
  std::string all;
  for (const ChatCommand& command : chatCommands) {
    // The comma runs the command, which returns nothing, and then returns true.
    if (words[0] == command.word) return command.run(game, player, value), true;
    // The help is collected during the search and shown only if no word fits. That is why "/help"
    // has no row of its own.
    all += std::string("\nc3") + command.word + (*command.number ? " N: " : ": ") + command.help;
  }
  player.session.send(Out(Cmd::TitledText).text("Thử nghiệm").text("c0Gõ vào khung chat:" + all));
  return true;
}

void onMapChat(Game& game, Player& player, Reader& in) {
  const std::string text = in.text();
  // Commands stop here, so they don't count as the deed of chatting.
  if (text.empty() || runChatCommand(game, player, text)) return;
  noteDeed(player, Deed::Chat);
  Out out(Cmd::MapChat);
  out.s32(player.self.id).text(text).s8(0);
  toAll(*player.place, writeTail(out, game, player, in));
}

void onPrivateChat(Game& game, Player& player, Reader& in) {
  const std::string name = in.text(), text = in.text();
  Player* other = game.online(name);
  // Only the sender is told; the line is not kept for later.
  if (!other) return notice(player, name + " hiện không có mặt");
  other->session.send(chatMessage(Cmd::PrivateChat, game, player, text, in));
}

void onWorldChat(Game& game, Player& player, Reader& in) {
  const std::string text = in.text();
  // Built once before the loop, because the tail is read from the request and would be used up
  // after the first receiver.
  const Out out = chatMessage(Cmd::WorldChat, game, player, text, in);
  for (const auto& session : game.sessions) {
    if (session->player && session->player.get() != &player) session->send(out);
  }
}

void onPartyChat(Game& game, Player& player, Reader& in) {
  const std::string text = in.text();
  toParty(game, player.party, chatMessage(Cmd::PartyChat, game, player, text, in), &player);
}

void onClanChat(Game& game, Player& player, Reader& in) {
  const std::string text = in.text();
  // Without a clan the line is dropped without a message.
  if (const NamedClan* own = clanOf(game, player.self.id)) {
    toClan(game, own->second, chatMessage(Cmd::ClanChat, game, player, text, in), &player);
  }
}

const InGameHandlers rows{{Cmd::MapChat, onMapChat},
                          {Cmd::PrivateChat, onPrivateChat},
                          {Cmd::WorldChat, onWorldChat},
                          {Cmd::PartyChat, onPartyChat},
                          {Cmd::ClanChat, onClanChat}};

}  // namespace
}  // namespace practice
