// The lucky wheel: two draws at the same time, one of them for large stakes. One player wins everything; a larger stake
// has a better chance.
#include <algorithm>
#include <array>

#include "rules.h"

namespace practice {
namespace {

constexpr int joinDialog = 100, stateDialog = 101;  // numbers in Cmd::Input messages
constexpr int drawTime = 60'000, mostPlayers = 50;
constexpr std::array<int, 2> smallestStake{100, 10'000};  // by the kind of the wheel
constexpr std::array<const char*, 2> smallestShown{"100", "10.000"};
constexpr std::array<const char*, 2> names{"Vòng xoay thường", "Vòng xoay VIP"};

// The stakes have already been taken from the players. As until starts at 0, the first tick finds
// no stakes and just begins a period.
struct Draw {
  std::int64_t until = 0;
  std::map<int, std::int64_t> stakes;  // character's id, xu
  std::string winner = "Chưa có ai";

  std::int64_t pot() const {
    std::int64_t sum = 0;
    for (const auto& [id, stake] : stakes) sum += stake;
    return sum;
  }
};

struct Wheels {
  std::array<Draw, 2> draws;
};

// Shows one wheel to one player. A stake of 300 in a pot of 900 gives a rate of 333, sent as 33
// and "3". Without an own stake the division is skipped, because the pot may be 0.
void sendDraw(Game& game, Player& player, int kind) {
  const Draw& draw = game.state<Wheels>().draws.at(std::size_t(kind));
  const auto own = draw.stakes.find(player.self.id);
  const std::int64_t stake = own == draw.stakes.end() ? 0 : own->second;
  const int rate = stake ? int(stake * 1000 / draw.pot()) : 0;  // tenths of a percent
  Out out(Cmd::TitledText);
  out.text("typemoi").text(names.at(std::size_t(kind)));
  out.s16(int(std::max<std::int64_t>(0, draw.until - game.now) / 1000));
  out.text("Tổng giải: " + std::to_string(draw.pot()) + " Xu. Tham gia từ " + smallestShown.at(std::size_t(kind)) +
           " xu")
      .s16(rate / 10)
      .text(std::to_string(rate % 10));
  out.s16(int(draw.stakes.size())).text("Người vừa chiến thắng: " + draw.winner).s8(kind);
  player.session.send(out.text(stake ? std::to_string(stake) + " " : ""));
}

void onState(Game& game, Player& player, Reader& in) {
  // This text isn't used, but it must be read to reach the kind behind it.
  in.text();
  if (const int kind = in.s8(); kind == 0 || kind == 1) sendDraw(game, player, kind);
}

void onJoin(Game& game, Player& player, Reader& in) {
  const std::string typed = in.text();
  const int kind = in.s8();
  if (kind != 0 && kind != 1) return;
  // At most nine digits are accepted, so std::stoi() can't overflow. Anything else, such as
  // "1.000", counts as 0 and fails the check for the smallest stake.
  const int stake = typed.size() > 9 || typed.find_first_not_of("0123456789") != std::string::npos || typed.empty()
                        ? 0
                        : std::stoi(typed);
  const int least = smallestStake.at(std::size_t(kind));
  if (stake < least) return alert(player.session, "Cần ít nhất " + std::to_string(least) + " xu");
  if (stake > player.self.xu) return alert(player.session, "Bạn không đủ xu");
  auto& stakes = game.state<Wheels>().draws.at(std::size_t(kind)).stakes;
  // When the wheel is full, those who are already in it may still raise their stakes.
  if (stakes.size() >= mostPlayers && !stakes.count(player.self.id))
    return alert(player.session, "Vòng xoay đã đủ người");
  stakes[player.self.id] += stake;
  player.self.xu -= stake;
  sendMoney(player);
  sendDraw(game, player, kind);
}

// Each stake takes up a stretch of the pot as long as itself, in the order of the ids. With stakes
// of 100 and 300, a ball of 99 falls to -1 at the first, while 100 reaches 0 there and falls to
// -300 at the second. There must be at least one stake.
int pickWinner(Game& game, const Draw& draw) {
  std::int64_t ball = game.roll(int(std::min<std::int64_t>(draw.pot(), mostMoney)));
  for (const auto& [id, stake] : draw.stakes) {
    if ((ball -= stake) < 0) return id;
  }
  return draw.stakes.rbegin()->first;
}

void finish(Game& game, Draw& draw) {
  // The next period starts even without stakes; otherwise the draw would be due again at every
  // tick.
  draw.until = game.now + drawTime;
  if (draw.stakes.empty()) return;
  const int id = pickWinner(game, draw);
  // The pot is the sum of the stakes, so it must be read before they are cleared.
  const std::int64_t prize = draw.pot();
  draw.stakes.clear();
  Character* winner = game.character(id);
  if (!winner) return;
  winner->xu = earn(winner->xu, prize);
  draw.winner = winner->name + " (" + std::to_string(prize) + " xu)";
  // The prize is already in the character, so a winner who is offline gets it too and only misses
  // the message.
  if (Player* player = game.online(id)) {
    sendMoney(*player);
    notice(*player, "Bạn thắng " + std::to_string(prize) + " xu ở vòng xoay!");
  }
}

const EveryTick step{[](Game& game) {
  for (Draw& draw : game.state<Wheels>().draws)
    if (game.now >= draw.until) finish(game, draw);
}};
const InGameHandlers rows{{{Cmd::Input, stateDialog}, onState}, {{Cmd::Input, joinDialog}, onJoin}};

}  // namespace

// Adds the stakes that onJoin() took out of the characters' money and that no draw has paid out
// yet. Someone with 100 in one wheel and 10000 in the other gets 10100 here.
void addDraws(Game& game, Stakes& all) {
  for (const Draw& draw : game.state<Wheels>().draws)
    for (const auto& [id, stake] : draw.stakes) all[id].xu += stake;
}

}  // namespace practice
