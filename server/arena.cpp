// The arena: a list of possible fights, and the strongest characters to challenge.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Both lists come from strongest(), which ranks the characters of all accounts by experience each
// time it is asked. sendFights() pairs neighbours in that ranking, and sendChampions() numbers it
// from 1. The handlers answer what a player picks: a challenge only sends notices, and it needs an
// opponent who is online.
constexpr std::size_t mostListed = 50;

// The result points into game.accounts, so it must be used before the accounts change.
std::vector<const Character*> strongest(const Game& game) {
  std::vector<const Character*> all;
  for (const auto& [account, characters] : game.accounts) {
    for (const auto& c : characters) all.push_back(c.get());
  }
  std::sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->exp > b->exp; });
  // The minimum keeps resize() from growing a short list with null pointers.
  all.resize(std::min(all.size(), mostListed));
  return all;
}

void onWatch(Game&, Player& player, Reader&) { notice(player, "Trận đấu này chưa bắt đầu."); }

void onChampion(Game& game, Player& player, Reader& in) {
  const bool challenges = in.flag();
  const std::string name = in.text();
  Player* other = game.online(name);
  if (!other) return alert(player.session, name + " hiện không có mặt.");
  if (!challenges) return alert(player.session, name + ", cấp " + std::to_string(levelOf(other->self)));
  notice(player, "Đã thách đấu " + name);
  // Players who challenge themselves get only the first notice.
  if (other != &player) notice(*other, player.self.name + " thách đấu bạn!");
}

const InGameHandlers rows{{Cmd::Versus, onWatch}, {Cmd::Challenges, onChampion}};

}  // namespace

void sendFights(const Game& game, Player& player) {
  const auto all = strongest(game);
  Out out(Cmd::Versus);
  out.s8(int(all.size() / 2));
  // Of 5 characters, the first four make the fights 0 and 1, and the last is left out, which
  // matches the count sent above.
  for (std::size_t i = 0; i + 1 < all.size(); i += 2) out.s8(int(i / 2)).text(all[i]->name).text(all[i + 1]->name);
  player.session.send(out);
}

void sendChampions(const Game& game, Player& player) {
  const auto all = strongest(game);
  Out out(Cmd::Challenges);
  out.u8(int(all.size()));
  for (std::size_t i = 0; i < all.size(); i++)
    out.text(all[i]->name).s32(int(i) + 1).text("Cấp " + std::to_string(levelOf(*all[i])));
  player.session.send(out);
}

}  // namespace practice
