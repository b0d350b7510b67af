// The card game: for a ticket, the player turns one of nine cards and gets the item under it.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

constexpr int ticketKind = 340, cards = 9;

// Draws a whole board of nine, gives the item under the chosen card and then shows all nine.
void onTurn(Game& game, Player& player, Reader& in) {
  const int card = in.s8();
  // The number comes from the client and is an index into the board below.
  if (card < 0 || card >= cards) return alert(player.session, "Hãy chọn một lá");
  const auto& bag = player.self.bag;
  const auto ticket = std::find_if(bag.begin(), bag.end(), [](const Item& item) { return item.kind == ticketKind; });
  if (ticket == bag.end()) return alert(player.session, "Bạn đã hết phiếu lật hình. Cửa hàng có bán.");
  std::vector<int> prizes;
  for (std::size_t id = 0; id < game.content.items.size(); id++) {
    const ItemKind& kind = game.content.items[id];
    if (kind.stacks() && kind.type != Money && kind.type != TaskItem && id != ticketKind && !kind.name.empty() &&
        kind.price <= 200)
      prizes.push_back(int(id));
  }
  std::vector<int> board;
  // Each card is drawn on its own, so an item can lie under several cards. There must be at least
  // one prize, or at() throws.
  for (int i = 0; i < cards; i++) board.push_back(prizes.at(std::size_t(game.roll(int(prizes.size())))));
  // The ticket is taken only after the item was given, so a full bag doesn't cost one.
  if (!give(game, player, {board[std::size_t(card)], 1})) return alert(player.session, "Hành trang không đủ chỗ trống");
  takeFromBag(player, int(ticket - bag.begin()), 1);
  Out out(Cmd::Cards);
  for (const int kind : board) out.s16(kind);
  player.session.send(out);
}

const InGameHandlers rows{{Cmd::Cards, onTurn}};

}  // namespace
}  // namespace practice
