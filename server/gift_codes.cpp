// Gift codes: the panel lists them, six on a page. The player can also type a code at the schoolmaster's. Each code
// works once for each character.
#include <algorithm>
#include <cctype>
#include <cstdio>
#include <vector>

#include "prizes.h"
#include "rules.h"

namespace practice {
namespace {

// Redeems gift codes and shows them in pages. A code arrives either from the panel, through
// onClaim, or from the text dialog that askForCode opens, through onTyped. Both use redeem, which
// checks the code, hands out the prizes and marks the code as used in the character's marks. The
// panel is answered with a whole page from sendPage, which reads the same marks to show what is
// taken.
constexpr int pageRows = 6;
constexpr int codeDialog = 7, listDialog = 32001, claimDialog = 32002;  // numbers in Cmd::Input messages

// The code must be in capitals, because redeem converts typed text to capitals before comparing.
// It is also part of the saved mark, so a renamed code can be redeemed again.
struct GiftCode {
  const char *code, *about;
  int level;
  Prizes prizes;
};
const std::vector<GiftCode>& codes() {
  constexpr int Xu = Prize::Xu, Yen = Prize::Yen;
  // A prize pairs what is given, Xu, Yen or an item kind, with its count. The vector is built
  // once, so references and iterators into it stay valid between calls.
  static const std::vector<GiftCode> all{{"XINCHAO", "Hạn từ lúc nhận: 48 giờ", 1, {{Yen, 2000}, {26, 10}}},
                                         {"LANGTRE", "", 1, {{23, 3}, {29, 5}}},
                                         {"CHAMCHI", "", 5, {{Yen, 5000}, {27, 10}, {30, 10}, {24, 2}}},
                                         {"NGUAXICH", "", 5, {{37, 1}}},
                                         {"MUAHE", "", 10, {{Xu, 500}, {28, 5}}},
                                         {"CAOTHU", "", 20, {{Xu, 5000}, {104, 1}}},
                                         {"BANBE", "", 1, {{23, 5}}},
                                         {"TRANGTRON", "", 1, {{Yen, 1500}, {34, 1}}}};
  return all;
}

std::int64_t& takenMark(Player& player, const GiftCode& code) {
  return player.self.marks[std::string("code-") + code.code];
}

// Redeems a code and returns the message for the player. isGiven: whether there was a gift.
std::string redeem(Game& game, Player& player, const std::string& typed, bool& isGiven) {
  std::string code = typed;
  // "banbe" becomes "BANBE". The parameter is an unsigned char because toupper is undefined for
  // negative values, which bytes of Vietnamese text can be.
  std::transform(code.begin(), code.end(), code.begin(), [](unsigned char c) { return std::toupper(c); });
  isGiven = false;
  const auto found = std::find_if(codes().begin(), codes().end(), [&](const GiftCode& c) { return c.code == code; });
  if (found == codes().end()) return "Mã quà tặng không đúng.";
  if (takenMark(player, *found) > 0) return "Bạn đã dùng mã này rồi.";
  if (levelOf(player.self) < found->level) return "Mã này cần cấp " + std::to_string(found->level) + ".";
  // The mark is set only after the prizes were given, so a player with a full bag can try the same
  // code again.
  if (!givePrizes(game, player, found->prizes)) return "Hành trang không đủ chỗ trống";
  takenMark(player, *found) = 1;
  isGiven = true;
  return "Nhận quà thành công.";
}

void writeReward(Out& out, const Game& game, const GiftCode& code, const Prize& prize) {
  const std::string name = prize.isItem() ? game.content.item(prize.what).name : prize.what == Prize::Xu ? "Xu" : "Yên";
  const std::string about = prize.isItem() ? name + "\n" + game.content.item(prize.what).about : name;
  // The note of the code is added to items, not to money, and an empty note adds no blank line.
  const std::string expiry = prize.isItem() && *code.about ? std::string("\n") + code.about : "";
  out.s32(prize.what).s32(prizeIcon(game, prize)).s64(prize.count).text(name).text(about + expiry);
}

void sendPage(const Game& game, Player& player, int sequence, int page, bool isOk, const std::string& message) {
  // The clamp keeps the index from being negative or overflowing. With eight codes, page 0 has
  // rows 0 to 5 and reports more, page 1 has the last two, and page 2 has none.
  const int first = std::clamp(page, 0, 1000) * pageRows, count = int(codes().size());
  const int rows = std::clamp(count - first, 0, pageRows);
  Out out(Cmd::GiftCodes);
  out.u8(2).s32(sequence).flag(isOk).text(message).s32(page).flag(first + rows < count).u16(rows);
  for (int i = first; i < first + rows; i++) {
    const GiftCode& code = codes()[std::size_t(i)];
    const bool isTaken = takenMark(player, code) > 0, isLow = levelOf(player.self) < code.level;
    // Taken wins over a level that is too low, here and in the label below.
    out.text(code.code).u8(isTaken ? 1 : isLow ? 2 : 0);
    out.text(isTaken ? "Đã nhận" : isLow ? "Cấp " + std::to_string(code.level) : "Nhận");
    out.u16(int(code.prizes.size()));
    for (const Prize& prize : code.prizes) writeReward(out, game, code, prize);
  }
  player.session.send(out);
}

// Reads "sequence|page" or "sequence|page|code", and returns the two numbers. The client numbers its requests; the
// reply must have the same sequence number.
std::vector<int> numbersIn(const std::string& text, std::string& code) {
  int sequence = 0, page = 0, end = 0;
  // %n isn't counted in the result, so 2 means that both numbers were read. It stores how many
  // characters were consumed.
  if (std::sscanf(text.c_str(), "%d|%d%n", &sequence, &page, &end) != 2) throw BadMessage("no page of gift codes");
  // For "3|1|BANBE" end is 3, so the code starts at 4, after the separator. For "3|1" the minimum
  // keeps substr within the text, and the code is empty.
  code = text.substr(std::min(text.size(), std::size_t(end) + 1));
  return {sequence, page};
}

void onList(Game& game, Player& player, Reader& in) {
  std::string rest;
  const auto numbers = numbersIn(in.text(), rest);
  sendPage(game, player, numbers[0], numbers[1], true, "");
}

// Redeems before building the page, so that the reply already shows the code as taken. A refusal
// also sends the page, with a false flag and the reason.
void onClaim(Game& game, Player& player, Reader& in) {
  std::string code;
  const auto numbers = numbersIn(in.text(), code);
  bool isGiven = false;
  const std::string message = redeem(game, player, code, isGiven);
  sendPage(game, player, numbers[0], numbers[1], isGiven, message);
}

void onTyped(Game& game, Player& player, Reader& in) {
  bool isGiven = false;
  alert(player.session, redeem(game, player, in.text(), isGiven));
}

const InGameHandlers rows{
    {{Cmd::Input, listDialog}, onList}, {{Cmd::Input, claimDialog}, onClaim}, {{Cmd::Input, codeDialog}, onTyped}};

}  // namespace

// The dialog number comes back with the answer and leads it to onTyped.
void askForCode(Player& player) { player.session.send(Out(Cmd::Input).text("Nhập mã quà tặng").s16(codeDialog)); }

}  // namespace practice
