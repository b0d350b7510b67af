// Two rooms for bets on the sum of eight random numbers: is its last digit above 4 or not, odd or even? A round is open
// for twenty seconds, and its result is shown for ten more. A correct bet pays double.
#include <algorithm>
#include <numeric>

#include "rules.h"

namespace practice {
namespace {

// Keeps two betting rooms in a cycle that updateRooms() drives on every tick: bets are open, then
// the numbers are drawn and the winners paid at once, then the result is shown until the next
// round opens. The rooms live in the game's state, shared by the tick and the requests of players.
// bet() takes the xu when a bet is placed, so a loss needs no further step, and addBets() reports
// the xu that are held in open rounds.
constexpr int openTime = 20'000, shownTime = 10'000, mostShown = 60;
struct BetRoom {
  int round = 0, result = 0;  // result: the sum of the numbers; 0 while bets are open
  bool isOpen = false;
  // When the present phase ends, in the milliseconds of game.now. Starting at 0 with a closed room
  // makes the first tick open round 1.
  std::int64_t until = 0;
  std::array<int, 8> numbers{};
  std::map<int, std::array<int, 4>> stakes;  // by character: the xu on each category
  std::vector<int> history;                  // the last digits of earlier sums
};

struct Rooms {
  std::array<BetRoom, 2> all;
};
BetRoom& roomOf(Game& game, int index) { return game.state<Rooms>().all.at(std::size_t(index)); }

enum Category { Odd, Even, High, Low };

bool isRight(int category, int digit) {
  switch (category) {
    case Odd: return digit % 2 == 1;
    case Even: return digit % 2 == 0;
    case High: return digit > 4;
    default: return digit <= 4;
  }
}

void payWinner(Game& game, int id, const std::array<int, 4>& stakes, int digit) {
  std::int64_t won = 0;
  // The stake was already taken, so double pay includes it. With 100 on Odd, 50 on Low and the
  // digit 7, only Odd is right, and 200 are won.
  for (int i = 0; i < 4; i++) won += isRight(i, digit) ? std::int64_t{2} * stakes.at(std::size_t(i)) : 0;
  Character* c = game.character(id);
  if (!c || won == 0) return;
  c->xu = earn(c->xu, won);
  Player* player = game.online(id);
  if (!player) return;
  sendMoney(*player);
  notice(*player, "Bạn thắng " + std::to_string(won) + " xu");
}

void drawNumbers(Game& game, BetRoom& room) {
  for (int& number : room.numbers) number = 1 + game.roll(9);
  room.result = std::accumulate(room.numbers.begin(), room.numbers.end(), 0);
  room.history.push_back(room.result % 10);
  if (room.history.size() > mostShown) room.history.erase(room.history.begin());
  for (const auto& [id, stakes] : room.stakes) payWinner(game, id, stakes, room.result % 10);
}

void updateRooms(Game& game) {
  for (BetRoom& room : game.state<Rooms>().all) {
    if (game.now < room.until) continue;
    const bool wasOpen = room.isOpen;
    if (wasOpen) {
      drawNumbers(game, room);
    } else {
      // The old stakes are cleared only now, not at the draw, so that sendState() can still show
      // them beside the result.
      room.round++;
      room.result = 0;
      room.stakes.clear();
    }
    room.isOpen = !wasOpen;
    room.until = game.now + (room.isOpen ? openTime : shownTime);
  }
}

void sendState(Game& game, Player& player, int index) {
  const BetRoom& room = roomOf(game, index);
  std::array<std::int64_t, 4> totals{};
  std::array<int, 4> counts{}, own{};
  for (const auto& [id, stakes] : room.stakes) {
    for (std::size_t i = 0; i < 4; i++) totals[i] += stakes[i], counts[i] += stakes[i] > 0;
    if (id == player.self.id) own = stakes;
  }
  Out out(Cmd::Bets);
  // Rounds up to whole seconds: 1001 ms are sent as 2 and 1000 ms as 1, so 0 appears only when the
  // time is over.
  out.s8(1).s8(index).s32(room.round).s16(int((room.until - game.now + 999) / 1000));
  out.s64(room.isOpen ? 1 : 0).s32(0).s64(0);
  for (const auto total : totals) out.s64(total);
  for (const int count : counts) out.s32(count);
  for (const int stake : own) out.s64(stake);
  out.s8(room.result);
  // While bets are open, `numbers` still holds the previous draw, so the message then ends without
  // them.
  for (const int number : room.numbers)
    if (room.result > 0) out.s8(number);
  player.session.send(out);
}

void bet(Game& game, Player& player, int index, int category, int amount) {
  BetRoom& room = roomOf(game, index);
  if (!room.isOpen) return notice(player, "Phiên này đã có kết quả");
  if (amount < 1 || amount > player.self.xu) return notice(player, "Bạn không đủ xu");
  // Comes before the payment, because at() throws for an unknown category, and then no xu have
  // been taken. Repeated bets on a category add up.
  room.stakes[player.self.id].at(std::size_t(category)) += amount;
  player.self.xu -= amount;
  sendMoney(player);
  sendState(game, player, index);
}

void sendHistory(Game& game, Player& player, int index) {
  const auto& history = roomOf(game, index).history;
  Out out(Cmd::Bets);
  out.s8(2).s8(index).u8(int(history.size()));
  // Two bytes for each digit, with the values of Category: 7 is sent as 2 and 0 (High, Odd), 4 as
  // 3 and 1 (Low, Even).
  for (const int digit : history) out.s8(isRight(High, digit) ? 2 : 3).s8(isRight(Odd, digit) ? 0 : 1);
  player.session.send(out);
}

void onRequest(Game& game, Player& player, Reader& in) {
  const int action = in.s8(), room = in.s8();
  if (action == 1) sendState(game, player, room);
  if (action == 3) sendHistory(game, player, room);
  if (action != 2) return;
  const int category = in.s8();
  bet(game, player, room, category, in.s32());
}

const InGameHandlers rows{{Cmd::Bets, onRequest}};
const EveryTick rounds(updateRooms);

}  // namespace

void addBets(Game& game, Stakes& all) {
  for (const BetRoom& room : game.state<Rooms>().all) {
    // After the draw the stakes remain only for display; the winners have been paid, so counting
    // them would count xu twice.
    if (!room.isOpen) continue;
    for (const auto& [id, stakes] : room.stakes)
      all[id].xu += std::accumulate(stakes.begin(), stakes.end(), std::int64_t{0});
  }
}

}  // namespace practice
