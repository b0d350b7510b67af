// The characters of an account: the list, a new one, and the choice that starts the game.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// The message in onCreate has this number written out in its text, so the two must be changed
// together.
constexpr std::size_t mostCharacters = 3;

// Writes the number of characters first and then each one with its fields in a fixed order. The
// looks come last, as weapon, armour and trousers.
void sendList(Game& game, Session& session) {
  const auto& characters = game.accounts[session.account];
  Out out(Cmd::SelectCharacter);
  out.s8(int(characters.size()));
  for (const auto& c : characters) {
    out.s8(c->gender).text(c->name).text(game.content.classes.at(std::size_t(c->classId)));
    out.u8(levelOf(*c)).s16(c->head);
    for (const int slot : {Weapon, Armour, Trousers}) out.s16(partOf(game, *c, slot));
  }
  session.send(out);
}

void onDataReady(Game& game, Session& session, Reader&) {
  if (session.account.empty() || session.listSent) return;  // answer only once for each login
  session.listSent = true;
  sendList(game, session);
}

// Meant for a new character: it overwrites the worn items and the first four bag slots. In the
// bag, {26, 5} is five items of kind 26.
void giveStartItems(Character& c) {
  const auto wear = [&](int slot, int kind) { c.worn[std::size_t(slot)] = {kind, 1, 0, true}; };
  wear(Weapon, 100);
  wear(Armour, 111);
  wear(Trousers, 14);
  c.bag[0] = {26, 5};
  c.bag[1] = {29, 5};
  c.bag[2] = {23, 3};
  c.bag[3] = {35, 2};
  c.yen = 500;
}

void onCreate(Game& game, Session& session, Reader& in) {
  const std::string name = in.name();
  // Every gender other than 0 becomes 1, so it can serve as an index into the two lists of heads
  // below.
  const int gender = in.u8() == 0 ? 0 : 1, head = in.u8();
  if (session.account.empty()) return;
  auto& characters = game.accounts[session.account];
  static const std::vector<int> heads[2] = {{11, 26, 27, 28}, {2, 23, 24, 25}};
  const bool knownHead = std::find(heads[gender].begin(), heads[gender].end(), head) != heads[gender].end();

  if (countLetters(name) < 6 || countLetters(name) > 20) return alert(session, "Tên nhân vật phải từ 6 đến 20 ký tự");
  if (game.character(name)) return alert(session, "Tên nhân vật đã có người dùng");
  if (characters.size() >= mostCharacters) return alert(session, "Bạn đã có đủ 3 nhân vật");

  auto c = std::make_unique<Character>();
  // An id is used up only after all checks have passed.
  c->id = game.nextId++;
  c->name = name;
  c->gender = gender;
  // An unknown head is no error: the first one of the gender's list is used, 11 for gender 0 and 2
  // for gender 1.
  c->head = knownHead ? head : heads[gender][0];
  giveStartItems(*c);
  // The start items are given before this, so that both maximums are worked out for the finished
  // character.
  c->hp = maxHp(game, *c);
  c->mp = maxMp(game, *c);
  characters.push_back(std::move(c));
  sendList(game, session);
}

void onChoose(Game& game, Session& session, Reader& in) {
  const std::string name = in.text();
  if (session.account.empty()) return;
  const auto& characters = game.accounts[session.account];
  // Only the characters of this account are searched, so the name of someone else's character is
  // not found.
  const auto chosen =
      std::find_if(characters.begin(), characters.end(), [&](const auto& c) { return c->name == name; });
  if (chosen == characters.end()) return alert(session, "Không tìm thấy nhân vật");

  Character& c = **chosen;
  if (Player* stale = game.online(c.id)) {  // a new login ends the old one at once
    // Keep the session, not the player: leaveGame destroys the player that stale points to, but
    // the session is still needed afterwards.
    Session& old = stale->session;
    if (&old != &session) alert(old, "Nhân vật vừa được đăng nhập ở nơi khác.");
    leaveGame(game, old);
    // If the same connection chooses its character again, it leaves and enters anew, but is
    // neither warned nor closed.
    old.closing = &old != &session;
  }
  // The session may be playing another character of the account. It has to leave properly before
  // its player is replaced below; if it already left above, this does nothing.
  leaveGame(game, session);
  // This must come after leaveGame, which writes the last map and position into the character and
  // would undo the move to the village.
  if (c.hp < 1) {  // a character that was dead when it left starts in the village
    c.hp = maxHp(game, c) / 2;
    c.map = 1;
    c.x = -1;
  }
  session.player = std::make_unique<Player>(Player{c, session});
  // Starts with the skill saved in the layout, but only if the character still has it. Otherwise
  // the player's default stays.
  if (const auto chosen = c.layouts.find(skillInUse); chosen != c.layouts.end() && !chosen->second.empty()) {
    if (c.skills.count(chosen->second[0])) session.player->skill = chosen->second[0];
  }
  session.send(ownCharacter(game, *session.player));
  session.send(Out(Cmd::CloneTimer).s32(0));  // no clone: it has ended with the last connection
  sendTask(game, *session.player);
  sendOrders(*session.player);
  enterMap(game, *session.player, c.map, 0, c.x, c.y);
  openMailbox(game, *session.player);
  if (const int pet = petOf(game, c); pet > 0) session.send(Out(Cmd::OwnPet).s16(pet).flag(false));
}

const AnytimeHandlers rows{
    {Cmd::DataReady, onDataReady}, {Cmd::CreateCharacter, onCreate}, {Cmd::SelectCharacter, onChoose}};

}  // namespace

// Counts letters in UTF-8 by skipping the bytes of the form 10xxxxxx, which continue a letter.
// "Tên" has four bytes but counts as 3, so accents don't use up the length of a name.
std::size_t countLetters(const std::string& text) {
  return std::size_t(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

// Saves the position into the character, which outlives the player. The map is read before
// leavePlace, and the player is destroyed last, because the calls before it still use it. A
// session without a player is left as it is.
void leaveGame(Game& game, Session& session) {
  if (!session.player) return;
  Player& player = *session.player;
  player.self.x = player.x;
  player.self.y = player.y;
  if (player.place) player.self.map = player.place->map;
  endTrade(game, player);
  leaveParty(game, player);
  leavePlace(game, player);
  session.player.reset();
}

}  // namespace practice
