// Shops: their lists, buying and selling. One list of medicine and one of food is paid in xu, everything else in yên.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

constexpr int chest = 4, medicineForXu = 6, foodForXu = 8;

void onOpen(Game& game, Player& player, Reader& in) {
  const int type = in.u8();
  if (type == chest) return sendBox(game, player);
  const auto shop = game.content.shops.find(type);
  // An unknown type is answered with an empty list.
  const std::vector<int> items = shop == game.content.shops.end() ? std::vector<int>{} : shop->second;
  Out out(Cmd::Shop);
  out.s8(type).s8(int(items.size()));
  // onBuy() takes the same index and finds the item through shopItem().
  for (std::size_t i = 0; i < items.size(); i++) out.u8(int(i)).s16(items[i]);
  player.session.send(out);
}

void onBuy(Game& game, Player& player, Reader& in) {
  const int type = in.u8(), id = shopItem(game, type, in.u8());
  // The number is optional in the request; without it, one is meant.
  const int count = in.left() >= 2 ? in.s16() : 1;
  if (id < 0 || count < 1) return;
  const ItemKind& kind = game.content.item(id);
  // 64 bits, as 30,000 pieces at 100,000 each cost more than an int holds.
  const std::int64_t cost = std::int64_t{kind.price} * count;
  int& money = isPaidInXu(type) ? player.self.xu : player.self.yen;
  if (cost > money) return alert(player.session, isPaidInXu(type) ? "Bạn không đủ xu" : "Bạn không đủ yên");
  // Five that stack are one part of 5; three that don't are three parts of 1.
  const int parts = kind.stacks() ? 1 : count;  // items that don't stack need a slot each
  // One part skips the count of free slots, since give() itself tells whether it fits. Several
  // parts need the count first, or some could be given before the bag is full.
  const bool hasSlots = parts == 1 || parts <= countFreeSlots(player);
  if (!hasSlots || !give(game, player, {id, count / parts}))
    return alert(player.session, "Hành trang không đủ chỗ trống");
  for (int i = 1; i < parts; i++) give(game, player, {id, 1});
  // Taken only after the items are in the bag. The cast fits, because cost is at most money.
  money -= int(cost);
  noteDeed(player, Deed::Buy);
  countBought(game, player, {id, count});
  sendMoney(player);
}

void onSell(Game& game, Player& player, Reader& in) {
  const int slot = in.u8(), count = in.left() >= 2 ? in.s16() : 1;
  Item* item = bagItem(player, slot);
  // Keeps the remaining count from going below zero.
  if (!item || count < 1 || count > item->count) return alert(player.session, "Không tìm thấy vật phẩm.");
  const std::int64_t earned = std::int64_t{salePrice(game.content.item(item->kind))} * count;
  player.self.yen = earn(player.self.yen, earned);
  item->count -= count;
  if (item->count < 1) *item = {};
  player.session.send(Out(Cmd::Sell).u8(slot).s32(player.self.yen).s16(count));
}

const InGameHandlers rows{{Cmd::OpenPanel, onOpen}, {Cmd::Buy, onBuy}, {Cmd::Sell, onSell}};

}  // namespace

void sendMoney(Player& player) {
  player.session.send(Out(Cmd::Buy).s32(player.self.xu).s32(player.self.yen).s32(player.self.luong));
}

// Adds in 64 bits and then caps, so what exceeds mostMoney is lost instead of overflowing.
int earn(int purse, std::int64_t amount) { return int(std::min<std::int64_t>(purse + amount, mostMoney)); }

bool isPaidInXu(int type) { return type == medicineForXu || type == foodForXu; }

// Rounds down, but never to nothing: a price of 10 sells for 2, a price of 3 for 1.
int salePrice(const ItemKind& kind) { return std::max(1, kind.price / 4); }

int shopItem(const Game& game, int type, int index) {
  const auto shop = game.content.shops.find(type);
  if (shop == game.content.shops.end() || index >= int(shop->second.size())) return -1;
  return shop->second[std::size_t(index)];
}

}  // namespace practice
