// Letters from the game, with gifts, and between players. Players write them at the schoolmaster's and can add xu. An
// expired letter is deleted with what it contains.
#include <algorithm>
#include <cstdlib>
#include <istream>
#include <ostream>

#include "prizes.h"
#include "rules.h"

namespace practice {
namespace {

// Keeps the letters of all characters in one list, Post, and serves the mailbox and the dialogs
// for writing. onMail answers the mailbox by these operation numbers. Writing takes three dialogs,
// onTo, onWords and onMoney, each answer leading to the next, with the draft kept in Post under
// the writer's id. New letters go through addLetter, and announceLetter then refreshes the
// receiver's list if the receiver is online. saveLetters and loadLetter store the letters as lines
// of text.
enum Operation { List = 1, Read, Take, Delete, DeleteTaken, DeleteAll };
// Sent with each dialog and returned with its answer, which is how the answer finds its handler in
// the table below.
enum Question { To = 31, Words, Money };
constexpr int xuIcon = 492, yenIcon = 493;
// The list message counts its letters in one byte.
constexpr std::size_t mostListed = 255;
constexpr std::int64_t day = 24 * 3600 * 1000;

struct Letter {
  int id = 0, owner = 0;  // owner: id of the character that receives it
  std::string title, from, text;
  // An until of 0 makes addLetter choose the expiry.
  std::int64_t written = 0, until = 0;
  bool read = false, taken = false;
  Prizes prizes = {};

  bool hasUntakenGifts() const { return !taken && !prizes.empty(); }
};
struct Post {
  std::vector<Letter> all;
  int nextId = 1;
  // One draft for each writer: starting another letter replaces it.
  std::map<int, std::pair<std::string, std::string>> drafts;  // by writer: the receiver and the text
};

// Takes the letter by value and fills in the id, the receiver and the times, so callers set just
// the content. Adding to the vector can move the other letters, so pointers from find don't
// survive this call.
void addLetter(Game& game, int owner, Letter letter) {
  Post& post = game.state<Post>();
  letter.id = post.nextId++;
  letter.owner = owner;
  letter.written = game.now;
  if (letter.until == 0) letter.until = game.now + 7 * day;
  post.all.push_back(std::move(letter));
}

// The owner is compared as well as the id, so a player can't reach another character's letter by
// sending its number.
Letter* find(Game& game, const Player& player, int id) {
  for (Letter& l : game.state<Post>().all) {
    if (l.id == id && l.owner == player.self.id) return &l;
  }
  return nullptr;
}

void writeLetter(Out& out, const Game& game, const Letter& l) {
  out.s32(l.id).text(l.title).flag(l.read).flag(!l.prizes.empty()).flag(l.taken).s64(l.written).s64(l.until);
  out.text(l.from).text(l.text);
  const auto items = std::count_if(l.prizes.begin(), l.prizes.end(), [](const Prize& p) { return p.isItem(); });
  // Money and items go out as two groups, each after its own count. The welcome letter writes 2
  // for xu and yen with their icons, then 3 for its items.
  out.u8(int(l.prizes.size()) - int(items));
  for (const Prize& p : l.prizes) {
    if (!p.isItem()) out.s32(p.what == Prize::Xu ? xuIcon : yenIcon).s32(p.count);
  }
  out.u8(int(items));
  for (const Prize& p : l.prizes) {
    if (p.isItem()) writePrizeItem(out, game, p);
  }
}

void sendList(Game& game, Player& player) {  // the newest first
  auto& all = game.state<Post>().all;
  // Expired letters of all characters are deleted here, whoever opens the list. This invalidates
  // pointers to letters.
  std::erase_if(all, [&](const Letter& l) { return l.until <= game.now; });
  std::vector<const Letter*> own;
  // New letters are added at the end, so walking backwards gives the newest first, and the limit
  // leaves out the oldest.
  for (auto l = all.rbegin(); l != all.rend() && own.size() < mostListed; l++) {
    if (l->owner == player.self.id) own.push_back(&*l);
  }
  Out out(Cmd::Mail);
  out.s8(List).u8(int(own.size()));
  for (const Letter* l : own) writeLetter(out, game, *l);
  player.session.send(out);
}

void announceLetter(Game& game, int owner) {
  Player* player = game.online(owner);
  if (!player) return;
  sendList(game, *player);
  notice(*player, "Bạn có thư mới");
}

// ---- Reading, taking and deleting
void takeGifts(Game& game, Player& player, Letter& l) {
  // The expiry is checked again because sendList does the deleting, and a letter may have expired
  // since the last list.
  if (!l.hasUntakenGifts() || l.until <= game.now) return;
  // With a full bag the letter stays untaken, and the player can try again later.
  if (!givePrizes(game, player, l.prizes)) return alert(player.session, "Hành trang không đủ chỗ trống");
  l.taken = l.read = true;
  player.session.send(Out(Cmd::Mail).s8(Take).s32(l.id));
}

void remove(Game& game, Player& player, Operation what, int id) {
  std::erase_if(game.state<Post>().all, [&](const Letter& l) {
    // Letters with gifts still inside survive all three ways of deleting.
    if (l.owner != player.self.id || l.hasUntakenGifts()) return false;
    // In the last case, DeleteAll, letters that haven't been read stay.
    return what == Delete ? l.id == id : what == DeleteTaken ? l.taken : l.read;
  });
  sendList(game, player);
}

void onMail(Game& game, Player& player, Reader& in) {
  const auto what = static_cast<Operation>(in.s8());
  if (what == List) return sendList(game, player);
  // These operations carry no letter id, so they must be handled before the id is read from the
  // message.
  if (what == DeleteTaken || what == DeleteAll) return remove(game, player, what, 0);
  Letter* letter = find(game, player, in.s32());
  if (!letter) return;
  if (what == Take) return takeGifts(game, player, *letter);
  if (what == Delete) return remove(game, player, what, letter->id);
  if (what != Read) return;
  letter->read = true;
  player.session.send(Out(Cmd::Mail).s8(Read).s32(letter->id));
}

// ---- Writing one
void ask(Player& player, Question question, const std::string& text) {
  player.session.send(Out(Cmd::Input).text(text).s16(question));
}

void onTo(Game& game, Player& player, Reader& in) {
  const std::string name = in.name();
  if (!game.character(name)) return alert(player.session, "Không tìm thấy nhân vật");
  // The text stays empty until onWords fills it in.
  game.state<Post>().drafts[player.self.id] = {name, ""};
  ask(player, Words, "Thư gửi " + name);
}

// The draft may be gone when the player answers: a restarted server has no drafts.
void sayLost(Player& player) { alert(player.session, "Thư chưa được gửi. Hãy tìm Thầy đồ để viết lại."); }

void askMoney(Player& player, const std::string& to, const std::string& why = "") {
  ask(player, Money, why + "Gửi kèm cho " + to + " bao nhiêu xu?");
}

void onWords(Game& game, Player& player, Reader& in) {
  const auto draft = game.state<Post>().drafts.find(player.self.id);
  if (draft == game.state<Post>().drafts.end()) return sayLost(player);
  draft->second.second = in.name();
  askMoney(player, draft->second.first);
}

void onMoney(Game& game, Player& player, Reader& in) {
  const std::string typed = in.name();
  auto& drafts = game.state<Post>().drafts;
  const auto draft = drafts.find(player.self.id);
  // The draft holds a name, so the receiver is looked up again here. A missing draft and a missing
  // receiver end the same way.
  const Character* to = draft == drafts.end() ? nullptr : game.character(draft->second.first);
  if (!to) return sayLost(player);
  // The draft stays, so the player answers the same question again. An empty answer passes this
  // test and becomes 0, a letter without money.
  if (typed.find_first_not_of("0123456789") != std::string::npos)
    return askMoney(player, to->name, "Hãy chỉ nhập chữ số. ");
  // Nine digits fit an int, but ten might not, so longer input becomes one more than mostMoney
  // instead of going through atoi.
  const int xu = typed.size() < 10 ? std::atoi(typed.c_str()) : mostMoney + 1;
  if (xu > player.self.xu) return askMoney(player, to->name, "Bạn không đủ xu. ");
  Letter letter{.title = "Thư của " + player.self.name, .from = player.self.name, .text = draft->second.second};
  // Erased after its text was copied into the letter, and only once the amount is accepted.
  drafts.erase(draft);
  if (xu > 0) {
    letter.prizes = {{Prize::Xu, xu}};
    // The xu leave the sender now and travel as a prize, which the receiver gets through
    // takeGifts.
    player.self.xu -= xu;
    sendMoney(player);
  }
  addLetter(game, to->id, std::move(letter));
  notice(player, "Đã gửi thư");
  announceLetter(game, to->id);
}

const InGameHandlers rows{
    {Cmd::Mail, onMail}, {{Cmd::Input, To}, onTo}, {{Cmd::Input, Words}, onWords}, {{Cmd::Input, Money}, onMoney}};

}  // namespace

void askForLetter(Player& player) { ask(player, To, "Gửi thư cho ai?"); }

void openMailbox(Game& game, Player& player) {
  // exchange sets the mark and returns its old value, so a character gets the welcome letter once.
  // It is added before sendList so that it appears in this very list.
  if (std::exchange(player.self.marks["welcomed"], 1) == 0) {
    addLetter(
        game, player.self.id,
        {.title = "Chào mừng",
         .text = "Chào " + player.self.name +
                 ",\nLàng Tre có thêm một ninja! Hãy nhận chút hành lý cho ngày đầu tiên.\nc3Muốn viết thư cho bạn bè, "
                 "hãy tìm Thầy đồ.",
         .prizes = {{Prize::Xu, 500}, {Prize::Yen, 1000}, {26, 5}, {23, 2}, {18, 1}}});
  }
  sendList(game, player);
}

void sendItem(Game& game, int to, const std::string& title, const std::string& text, int kind) {
  addLetter(game, to, {.title = title, .text = text, .prizes = {{kind, 1}}});
  announceLetter(game, to);
}

// Makes letters with staggered expiry: the first ends after six hours, the fourth after a day. Odd
// ones carry as many potions as their number, even ones nothing. Up to 300 are allowed, more than
// one list can show.
void sendTestLetters(Game& game, Player& player, int count) {
  constexpr int potion = 26;
  for (int i = 1; i <= std::clamp(count, 1, 300); i++) {
    addLetter(game, player.self.id,
              {.title = "Thư thử " + std::to_string(i),
               .text = "Thư để thử hòm thư.",
               .until = game.now + i * day / 4,
               .prizes = i % 2 == 1 ? Prizes{{potion, i}} : Prizes{}});
  }
  announceLetter(game, player.self.id);
}

// Each value takes one line, so line breaks in the text are stored as tabs and loadLetter turns
// them back. Ids and drafts aren't saved. The "letter" line must come first, because it starts a
// new letter when loading.
void saveLetters(Game& game, std::ostream& out) {
  for (const Letter& l : game.state<Post>().all) {
    std::string text = l.text;
    std::replace(text.begin(), text.end(), '\n', '\t');
    out << "letter " << l.owner << ' ' << l.written << ' ' << l.until << ' ' << l.read << ' ' << l.taken
        << "\nletter-title " << l.title << "\nletter-from " << l.from << "\nletter-text " << text << '\n';
    for (const Prize& p : l.prizes) out << "letter-prize " << p.what << ' ' << p.count << '\n';
  }
}

// Handles one line, whose first word was already read from the stream. Lines after "letter" fill
// the last letter in the list, so their order in the file matters.
void loadLetter(Game& game, const std::string& word, std::istream& in) {
  auto& all = game.state<Post>().all;
  if (word == "letter") {
    Letter& l = all.emplace_back();
    l.id = game.state<Post>().nextId++;
    in >> l.owner >> l.written >> l.until >> l.read >> l.taken;
    // Keep an unreadable letter, because the next lines belong to it. Owner 0 is nobody.
    if (in.fail()) l.owner = 0;
    return requireValues(in);
  }
  // A second title means that the "letter" line between them is missing. A fresh letter without an
  // owner takes the lines that follow, so they don't overwrite the previous one.
  if (all.empty() || (word == "letter-title" && !all.back().title.empty())) all.emplace_back();
  Letter& l = all.back();
  if (word == "letter-title") std::getline(in >> std::ws, l.title);
  if (word == "letter-from") std::getline(in >> std::ws, l.from);
  // ignore skips just the one space after the word. std::ws would also swallow leading tabs, which
  // stand for line breaks at the start of the text.
  if (word == "letter-text") std::getline(in.ignore(), l.text), std::replace(l.text.begin(), l.text.end(), '\t', '\n');
  if (word == "letter-prize") {
    Prize p;
    in >> p.what >> p.count;
    requireValues(in);
    // A prize whose item kind is beyond the present content is dropped, and the rest of the letter
    // is kept.
    if (p.what < int(game.content.items.size())) l.prizes.push_back(p);
  }
}

}  // namespace practice
