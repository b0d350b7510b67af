// The card game: nine cards, one of them turned for some yên, and what lies under it goes into the bag.
#include "rules.h"

namespace practice {
namespace {

constexpr int Price = 50, Cards = 9;

void onTurn(Game& game, Player& player, Reader& in) {
  const int card = in.s8();
  if (card < 0 || card >= Cards) return alert(player.session, "Hãy chọn một lá");
  if (player.self.yen < Price) return alert(player.session, "Mỗi lượt lật cần 50 yên");
  std::vector<int> prizes;
  for (std::size_t id = 0; id < game.content.items.size(); ++id) {
    const ItemKind& kind = game.content.items[id];
    if (kind.stacks() && kind.type != Money && !kind.name.empty() && kind.price <= 200)
      prizes.push_back(static_cast<int>(id));
  }
  std::vector<int> board;
  for (int i = 0; i < Cards; ++i)
    board.push_back(prizes.at(static_cast<std::size_t>(game.roll(static_cast<int>(prizes.size())))));
  if (!give(game, player, {board[static_cast<std::size_t>(card)], 1}))
    return alert(player.session, "Hành trang không đủ chỗ trống");
  player.self.yen -= Price;
  sendMoney(player);
  Out out(-28, -72);
  for (const int kind : board) out.s16(kind);
  player.session.send(out);
}

const Playing rows{{{-28, -72}, onTurn}};

}  // namespace
}  // namespace practice
