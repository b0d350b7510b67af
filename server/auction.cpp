// The auction house always offers a few items for gold. A player who is outbid gets the gold back. The highest bidder
// at the end gets the item. Most items also have a price for which they can be bought at once.
#include <algorithm>
#include <ctime>

#include "rules.h"

namespace practice {
namespace {

// A tick keeps the house filled with lots, finishes those whose time is over and removes them a
// little later. In between, players list lots, bid or buy them out. A bid is paid at once: the lot
// holds the money as its price until payBack() returns it to an outbid leader, so price and leader
// must change together. Both ways to win end in finish(), and addBids() counts the money that
// running lots hold.
constexpr int mostLots = 6;
constexpr std::int64_t second = 1000, minute = 60 * second;

// Until the first bid, leader is 0 and price is the starting price. After that, price is what the
// leader has paid. A buyout of 0 means that the lot cannot be bought at once.
struct Lot {
  int id = 0, price = 0, step = 0, buyout = 0, leader = 0;
  std::int64_t start = 0, end = 0;
  Item item;
  bool endAnnounced = false;  // all players were told that this auction has ended
};

struct AuctionHouse {
  std::vector<Lot> lots;
  int nextId = 1;

  // The pointer is valid only until `lots` changes, so it must not be kept beyond a request.
  Lot* find(int id) {
    const auto lot = std::find_if(lots.begin(), lots.end(), [&](const Lot& l) { return l.id == id; });
    return lot == lots.end() ? nullptr : &*lot;
  }
};

// Game time counts in milliseconds, the result in seconds since 1970: a moment 120,000 ahead of
// game.now becomes the current time plus 120.
std::int64_t wallTime(const Game& game, std::int64_t at) { return std::time(nullptr) + (at - game.now) / second; }

// The message is built anew for each player, because it says whether that player is the leader.
// Sessions without a player are skipped.
template <class F>
void toEverybody(Game& game, F message) {
  for (const auto& session : game.sessions) {
    if (session->player) session->send(message(session->player->self.id));
  }
}

Lot newLot(Game& game, AuctionHouse& house) {
  std::vector<int> kinds;
  for (std::size_t id = 0; id < game.content.items.size(); id++) {
    const ItemKind& kind = game.content.items[id];
    if (kind.price >= 300 && kind.price <= 5000 && !kind.name.empty()) kinds.push_back(int(id));
  }
  Lot lot;
  lot.id = house.nextId++;
  lot.item = {kinds.at(std::size_t(game.roll(int(kinds.size())))), 1};
  // A kind with the price 5000 starts at 100 with a step of 10 and, if it has one, a buyout of
  // 400. For 300, these are 6, 1 and 24.
  lot.price = std::max(5, game.content.item(lot.item.kind).price / 50);
  lot.step = std::max(1, lot.price / 10);
  lot.buyout = game.chance(75) ? 4 * lot.price : 0;
  // When an empty house is filled, the first three lots start at once and the others 20 seconds
  // later.
  lot.start = game.now + (house.lots.size() < 3 ? 0 : 20 * second);
  lot.end = lot.start + (2 + game.roll(6)) * minute;
  return lot;
}

void onList(Game& game, Player& player) {
  const auto& lots = game.state<AuctionHouse>().lots;
  Out out(Cmd::Auction);
  out.u8(2).u8(0).u8(int(lots.size()));
  for (const Lot& lot : lots) {
    const auto options = optionsOf(game, lot.item);
    out.s32(lot.id).s16(lot.item.kind).s8(lot.item.upgrade).flag(false).s64(-1).s8(0);
    out.u8(int(options.size()));
    for (const auto& [option, value] : options) out.u8(option).s32(value);
    out.u16(lot.item.count).s32(lot.price).s32(wallTime(game, lot.start)).s32(wallTime(game, lot.end));
    out.s32(lot.buyout).s32(lot.step).u8(lot.buyout ? 0 : 1).flag(false);
    // Players learn only whether there is a bid and whether it is their own, not who leads.
    out.flag(lot.leader != 0).flag(lot.leader == player.self.id);
  }
  player.session.send(out);
}

void refuse(Player& player, int reply, const std::string& why) {
  player.session.send(Out(Cmd::Auction).u8(reply).u8(0).text(why));
}

// Like refuse(), this answers with the number after that of the request, 4 for a bid and 6 for a
// buyout. The next byte is 1 for success, and the new balance follows instead of a reason.
void accept(Player& player, int reply) {
  player.session.send(Out(Cmd::Auction).u8(reply).u8(1).s32(player.self.luong));
}

void payBack(Game& game, Lot& lot) {
  // The leader is cleared first, so the same bid cannot be paid back twice. The price must still
  // be that of the old bid.
  Character* leader = game.character(std::exchange(lot.leader, 0));
  if (!leader) return;
  leader->luong = earn(leader->luong, lot.price);
  if (Player* online = game.online(leader->id)) sendMoney(*online);
}

// The end is excluded here and included in the tick, so a lot is never both running and over.
bool isRunning(const Game& game, const Lot* lot) { return lot && game.now >= lot->start && game.now < lot->end; }

void onBid(Game& game, Player& player, Reader& in) {
  constexpr int answer = 4;
  Lot* lot = game.state<AuctionHouse>().find(in.s32());
  const int added = in.s32();
  if (!isRunning(game, lot)) return refuse(player, answer, "Phiên đấu giá đã kết thúc.");
  // A step is at least 1, so this also refuses zero and negative amounts.
  if (added < lot->step) return refuse(player, answer, "Phải thêm ít nhất " + std::to_string(lot->step) + " lượng");
  // The sum is made in 64 bits, because two large ints could overflow.
  const std::int64_t price = std::int64_t{lot->price} + added;
  if (lot->buyout && price >= lot->buyout) return refuse(player, answer, "Với giá đó bạn có thể mua đứt");
  // Leaders who raise their own bid pay only the difference: from 100 with 10 added, the leader
  // pays 10, anybody else 110.
  const std::int64_t cost = lot->leader == player.self.id ? added : price;
  if (cost > player.self.luong) return refuse(player, answer, "Bạn không đủ lượng");
  // This must come before the new price is stored, or the old leader would get back the new
  // amount.
  if (lot->leader != player.self.id) payBack(game, *lot);
  player.self.luong -= int(cost);
  lot->price = int(price);
  lot->leader = player.self.id;
  lot->end = std::max(lot->end, game.now + 20 * second);  // gives other players time to bid
  accept(player, answer);
  toEverybody(game, [&](int id) {
    return Out(Cmd::Auction).u8(7).s32(lot->id).s32(lot->price).s32(wallTime(game, lot->end)).flag(id == lot->leader);
  });
}

void finish(Game& game, Lot& lot) {
  // A buyout comes before the planned end, so the end moves to now and the time for showing the
  // ended lot starts here.
  lot.end = std::min(lot.end, game.now);
  // The tick calls this again for as long as an ended lot is listed, but the winner must get the
  // item only once.
  if (std::exchange(lot.endAnnounced, true)) return;
  toEverybody(game, [&](int id) { return Out(Cmd::Auction).u8(8).s32(lot.id).flag(id == lot.leader); });
  if (lot.leader) sendItem(game, lot.leader, "Nhà đấu giá", "Bạn đã thắng đấu giá.", lot.item.kind);
}

void onBuyout(Game& game, Player& player, Reader& in) {
  constexpr int answer = 6;
  Lot* lot = game.state<AuctionHouse>().find(in.s32());
  if (!isRunning(game, lot) || !lot->buyout) return refuse(player, answer, "Không mua đứt được vật phẩm này");
  const int held = lot->leader == player.self.id ? lot->price : 0;  // the player's own bid is paid already
  // With an own bid of 100 and a buyout of 400, 300 are enough: payBack() returns the 100 before
  // the 400 are taken.
  if (lot->buyout - held > player.self.luong) return refuse(player, answer, "Bạn không đủ lượng");
  payBack(game, *lot);
  player.self.luong -= lot->buyout;
  lot->leader = player.self.id;
  // Leader and price must be set before finish(), which sends the item to the leader.
  lot->price = lot->buyout;
  accept(player, answer);
  finish(game, *lot);
}

void onRequest(Game& game, Player& player, Reader& in) {
  enum { List = 1, Bid = 3, Buyout = 5 };
  switch (in.u8()) {
    case List: return onList(game, player);
    case Bid: return onBid(game, player, in);
    case Buyout: return onBuyout(game, player, in);
  }
}

const EveryTick trade{[](Game& game) {
  AuctionHouse& house = game.state<AuctionHouse>();
  while (house.lots.size() < mostLots) house.lots.push_back(newLot(game, house));
  for (Lot& lot : house.lots)
    if (game.now >= lot.end) finish(game, lot);
  constexpr std::int64_t shownFor = 10 * second;  // how long ended auctions are listed
  // An ended lot keeps its place until it is removed here, so its successor comes with the next
  // tick.
  std::erase_if(house.lots, [&](const Lot& lot) { return lot.endAnnounced && game.now >= lot.end + shownFor; });
}};

const InGameHandlers rows{{Cmd::Auction, onRequest}};

}  // namespace

// This adds the gold held in open bids to the stakes of the leaders. In an ended lot it has been
// spent on the item, so it no longer counts.
void addBids(Game& game, Stakes& all) {
  for (const Lot& lot : game.state<AuctionHouse>().lots)
    if (!lot.endAnnounced) all[lot.leader].luong += lot.price;  // without a bid, the leader is 0, which is nobody's id
}

}  // namespace practice
