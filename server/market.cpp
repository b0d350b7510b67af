// The players' market. The seller pays a fee for each item and gets its price, minus a tax, when it is sold. An unsold
// item comes back after a day.
#include <algorithm>
#include <iterator>

#include "rules.h"

namespace practice {
namespace {

// Keeps each unsold item inside its seller's character, in the stall, so offers outlive the
// seller's visit and the other handlers walk all accounts to find one by number. Selling moves an
// item from the bag to the stall. Buying or the return on each tick takes it out again, into the
// buyer's bag or the seller's box.
constexpr int fee = 5000, taxPercent = 5, mostListings = 5, lastCategory = std::size(marketCategories) - 1;
constexpr int stone = 26;

// Type 0 gives category 1 and type 9 gives 10. Types above 9, apart from stone, share the last
// category.
int categoryOf(const ItemKind& kind) {
  if (kind.type == stone) return 0;
  return kind.type <= 9 ? kind.type + 1 : lastCategory;  // the categories of worn items are in the order of their slots
}

struct ListingNumbers {
  int last = 0;  // listing numbers aren't used again, because a player may still see a sold item
};

// Both pointers are null if nothing was found. The listing pointer leads into the stall's vector,
// so it must not be used after that stall grows or shrinks.
struct FoundListing {
  Character* seller = nullptr;
  Listing* listing = nullptr;
};

// The callback must not add or remove listings, because that would break the loop over the stall.
template <class F>
void forEachListing(Game& game, F f) {
  for (auto& [account, characters] : game.accounts) {
    for (auto& seller : characters) {
      for (Listing& listing : seller->stall) f(FoundListing{seller.get(), &listing});
    }
  }
}

FoundListing find(Game& game, int id) {
  FoundListing found;
  forEachListing(game, [&](const FoundListing& f) {
    if (f.listing->id == id) found = f;
  });
  return found;
}

void remove(const FoundListing& found) {
  auto& stall = found.seller->stall;
  // The distance from the start of the vector is the index: a pointer to the third listing gives
  // 2.
  stall.erase(stall.begin() + (found.listing - stall.data()));
}

void onSell(Game& game, Player& player, Reader& in) {
  const int slot = in.u8(), price = in.s32();
  Item* item = bagItem(player, slot);
  if (!item || item->locked || price < 1) return alert(player.session, "Không bán được vật phẩm này");
  if (player.self.xu < fee) return alert(player.session, "Mỗi lần bán cần 5.000 xu");
  if (player.self.stall.size() >= mostListings) return alert(player.session, "Gian hàng đã đầy");
  int& last = game.state<ListingNumbers>().last;
  // The counter starts at 0, so it is first raised to the highest number in the stalls. Otherwise
  // a new listing could share its number with an older one.
  forEachListing(game, [&](const FoundListing& f) { last = std::max(last, f.listing->id); });
  player.self.stall.push_back({++last, price, game.now + Listing::lifetime, *item});
  player.self.xu -= fee;
  *item = {};
  player.session.send(Out(Cmd::SellOnStall).u8(slot).s32(player.self.xu));
}

void onDetails(Game& game, Player& player, Reader& in) {
  const FoundListing found = find(game, in.s32());
  if (!found.listing) return;
  const Item& item = found.listing->item;
  const ItemKind& kind = game.content.item(item.kind);
  Out out(Cmd::StallEntry);
  out.s32(found.listing->id).s32(salePrice(kind));
  if (kind.hasUpgrade()) {
    out.s8(item.upgrade).s8(0);
    for (const auto& [option, value] : optionsOf(game, item)) out.u8(option).s32(value);
  }
  player.session.send(out);
}

void onBuy(Game& game, Player& player, Reader& in) {
  const FoundListing found = find(game, in.s32());
  if (!found.listing) return alert(player.session, "Vật phẩm đã được bán");
  if (found.seller == &player.self) return alert(player.session, "Đây là vật phẩm của bạn");
  // A copy, because remove() destroys the listing while its price and item are still needed below.
  const Listing sold = *found.listing;
  if (player.self.xu < sold.price) return alert(player.session, "Bạn không đủ xu");
  // This comes before the payment and the removal, so a full bag leaves the money and the listing
  // as they were.
  if (!give(game, player, sold.item)) return alert(player.session, "Hành trang không đủ chỗ trống");
  Character& seller = *found.seller;
  remove(found);
  player.self.xu -= sold.price;
  // The product is computed in 64 bits, because a high price times 5 doesn't fit in 32. The tax is
  // rounded down: a price of 1,000 earns 950, and a price of 19 earns all 19.
  const std::int64_t earned = sold.price - std::int64_t{sold.price} * taxPercent / 100;
  seller.xu = earn(seller.xu, earned);
  sendMoney(player);
  if (Player* online = game.online(seller.id)) {
    sendMoney(*online);
    notice(*online, "Bạn bán được " + game.content.item(sold.item.kind).name + ": +" + std::to_string(earned) + " xu");
  }
  sendMarket(game, player, categoryOf(game.content.item(sold.item.kind)));
}

const EveryTick returnUnsold{[](Game& game) {
  for (auto& [account, characters] : game.accounts) {
    for (auto& seller : characters) {
      std::erase_if(seller->stall, [&](const Listing& listing) {
        const auto slot = std::find_if(seller->box.begin(), seller->box.end(), [](const Item& item) { return !item; });
        // With a full box the listing stays in the stall and is tried again on later ticks.
        if (listing.until > game.now || slot == seller->box.end()) return false;
        *slot = listing.item;
        if (Player* online = game.online(seller->id)) {
          sendBox(game, *online);
          notice(*online, "Chưa ai mua " + game.content.item(listing.item.kind).name + ": đã trả về rương");
        }
        return true;
      });
    }
  }
}};

const InGameHandlers rows{{Cmd::SellOnStall, onSell}, {Cmd::StallEntry, onDetails}, {Cmd::BuyStallEntry, onBuy}};

}  // namespace

void sendMarket(Game& game, Player& player, int category) {
  // The rows are collected apart, because their count has to be sent before them.
  Out rows;
  int count = 0;
  forEachListing(game, [&](const FoundListing& f) {
    const Item& item = f.listing->item;
    if (categoryOf(game.content.item(item.kind)) != category || f.listing->until <= game.now) return;
    rows.s32(f.listing->id).s32((f.listing->until - game.now) / 1000).u16(item.count).text(f.seller->name);
    rows.s32(f.listing->price).s16(item.kind);
    count++;
  });
  player.session.send(Out(Cmd::Market).s8(category).s32(count).raw(rows.body()));
}

}  // namespace practice
