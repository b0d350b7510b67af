// The card game: nine cards, one of them turned for a ticket, and what lies under it goes into the bag.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

constexpr int Ticket = 340, Cards = 9;

void onTurn(Game& game, Player& player, Reader& in) {
  const int card = in.s8();
  if (card < 0 || card >= Cards) return alert(player.session, "Hãy chọn một lá");
  const auto& bag = player.self.bag;
  const auto ticket = std::find_if(bag.begin(), bag.end(), [](const Item& item) { return item.kind == Ticket; });
  if (ticket == bag.end()) return alert(player.session, "Bạn đã hết phiếu lật hình. Cửa hàng có bán.");
  std::vector<int> prizes;
  for (std::size_t id = 0; id < game.content.items.size(); ++id) {
    const ItemKind& kind = game.content.items[id];
    if (kind.stacks() && kind.type != Money && id != Ticket && !kind.name.empty() && kind.price <= 200)
      prizes.push_back(static_cast<int>(id));
  }
  std::vector<int> board;
  for (int i = 0; i < Cards; ++i)
    board.push_back(prizes.at(static_cast<std::size_t>(game.roll(static_cast<int>(prizes.size())))));
  if (!give(game, player, {board[static_cast<std::size_t>(card)], 1}))
    return alert(player.session, "Hành trang không đủ chỗ trống");
  takeFromBag(player, static_cast<int>(ticket - bag.begin()), 1);
  Out out(-28, -72);
  for (const int kind : board) out.s16(kind);
  player.session.send(out);
}

const Playing rows{{{-28, -72}, onTurn}};

}  // namespace
}  // namespace practice
