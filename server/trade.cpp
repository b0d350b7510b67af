// Trade between two players: both lock what they offer, both agree, and everything changes hands at once.
#include <algorithm>
#include <tuple>
#include <utility>

#include "rules.h"

namespace practice {
namespace {

// Runs a trade as a small state machine, kept separately in the Trade of each player. onAsk notes
// the invited player, onAccept links the two, onLock fixes an offer (step 1) and onAgree accepts
// both offers (step 2). The second agreement checks room and offers again and then calls exchange.
// Invalid offers, failed checks and a closed panel lead to cancelTrade, which clears both sides.
constexpr std::size_t mostItems = 12;
constexpr const char* cancelled = "Giao dịch đã bị hủy";

// Both players must name each other. If only one side still has the link, there is no trade, and
// this gives null.
Player* partnerOf(Game& game, const Player& player) {
  Player* partner = player.trade.partner ? game.online(player.trade.partner) : nullptr;
  return partner && partner->trade.partner == player.self.id ? partner : nullptr;
}

// The invitation is stored with the player who asks, and onAccept looks for it there. There is
// room for one, so a new invitation replaces the last.
void onAsk(Game& game, Player& player, Reader& in) {
  Player* other = game.online(in.s32());
  if (!other || other == &player || other->place != player.place) return notice(player, "Người chơi không có mặt");
  if (partnerOf(game, *other)) return notice(player, "Người này đang giao dịch");
  player.trade = {};
  player.trade.asked = other->self.id;
  other->session.send(Out(Cmd::AskTrade).s32(player.self.id));
}

void onAccept(Game& game, Player& player, Reader& in) {
  Player* other = game.online(in.s32());
  if (partnerOf(game, player)) return;
  if (!other || other->trade.asked != player.self.id) return notice(player, invitationOver);
  // Starts both sides from an empty Trade, which also clears the invitation, so it can't be
  // accepted a second time.
  for (const auto& [one, two] : {std::pair(&player, other), std::pair(other, &player)}) {
    one->trade = {};
    one->trade.partner = two->self.id;
    one->session.send(Out(Cmd::TradeStart).text(two->self.name));
  }
}

// The player says no: to a trade, to an invitation into a clan, or to a request to join the player's clan.
void onRefuse(Game& game, Player& player, Reader&) {
  const int id = player.self.id;
  const auto tell = [&](Player& other) { notice(other, player.self.name + " đã từ chối"); };
  // Only players in the same zone are searched for open invitations and requests. Each is told
  // once, even if both kinds were open.
  for (Player* other : player.place->players) {
    if (other->trade.asked != id && other->askedOfficer != id) continue;
    if (other->trade.asked == id) other->trade.asked = 0;
    if (other->askedOfficer == id) other->askedOfficer = 0;
    tell(*other);
  }
  // Reads and clears the clan invitation in one step, so a second refusal tells nobody.
  if (Player* host = game.online(std::exchange(player.clanInvitedBy, 0))) tell(*host);
}

void cancelTrade(Game& game, Player& player) {
  // Must come before the trade is cleared, because partnerOf needs the links of both sides.
  Player* partner = partnerOf(game, player);
  player.trade = {};
  // The trade may be over already: a client that receives Close closes its trade panel and sends Close itself.
  if (!partner) return;
  partner->trade = {};
  partner->session.send(Out(Cmd::Close));
  notice(*partner, cancelled);
}

void onLock(Game& game, Player& player, Reader& in) {
  Player* partner = partnerOf(game, player);
  Trade& trade = player.trade;
  const int xu = in.s32();
  std::vector<std::pair<int, Item>> offer;
  for (int left = in.u8(); left > 0; left--) {
    const int slot = in.u8();
    const Item* item = bagItem(player, slot);
    // Without this check, one item could be offered twice by naming its slot twice.
    const bool twice = std::any_of(offer.begin(), offer.end(), [&](const auto& o) { return o.first == slot; });
    if (!item || item->locked || twice) return cancelTrade(game, player);
    offer.emplace_back(slot, *item);
  }
  // A locked offer can't be replaced: a second valid one is ignored.
  if (!partner || trade.step > 0) return;
  if (xu < 0 || xu > player.self.xu || offer.size() > mostItems) return cancelTrade(game, player);
  trade.step = 1;
  trade.xu = xu;
  // Keeps the slots together with copies of the items, so that isOfferUnchanged can compare them
  // with the bag later.
  trade.offer = std::move(offer);

  Out out(Cmd::TradeOffer);
  out.s32(xu).s8(int(trade.offer.size()));
  for (const auto& [slot, item] : trade.offer) {
    out.s16(item.kind);
    if (game.content.item(item.kind).showsUpgrade()) out.s8(item.upgrade);
    out.flag(false).s16(item.count);
  }
  partner->session.send(out);
}

// exchange relies on this check: it empties the offered slots without testing whether they still
// hold an item.
bool isOfferUnchanged(Player& player) {  // the bag may have changed since the offer was locked
  return player.self.xu >= player.trade.xu &&
         std::all_of(player.trade.offer.begin(), player.trade.offer.end(), [&](const auto& o) {
           const Item* item = bagItem(player, o.first);
           return item && item->kind == o.second.kind && item->count == o.second.count;
         });
}

// The player's own offered slots count as free, since exchange empties them first. With 1 free
// slot and 2 items offered, 3 items fit.
bool hasRoomFor(const Player& player, const Trade& received) {
  return std::size_t(countFreeSlots(player)) + player.trade.offer.size() >= received.offer.size();
}

void exchange(Game& game, Player& one, Player& two) {
  const Trade first = one.trade, second = two.trade;
  one.trade = two.trade = {};
  // Empties the offered slots of both players before anything is given; hasRoomFor counts on these
  // slots.
  for (const auto& [player, gone] : {std::pair(&one, &first), std::pair(&two, &second)}) {
    for (const auto& [slot, item] : gone->offer) *bagItem(*player, slot) = {};
  }
  for (const auto& [player, gone, got] : {std::tuple(&one, &first, &second), std::tuple(&two, &second, &first)}) {
    for (const auto& [slot, item] : got->offer) give(game, *player, item);
    // Books only the difference: if one offers 100 xu and two offers 30, one gets -70 and two gets
    // 70.
    player->self.xu = earn(player->self.xu, got->xu - gone->xu);
    player->session.send(Out(Cmd::TradeDone).s32(player->self.xu));
  }
}

void onAgree(Game& game, Player& player, Reader&) {
  Player* partner = partnerOf(game, player);
  // Both offers must be locked first. A repeated agreement is ignored, because the player's step
  // is then 2.
  if (!partner || player.trade.step != 1 || partner->trade.step < 1) return;
  player.trade.step = 2;
  partner->session.send(Out(Cmd::TradeAgreed));
  // The first to agree only waits; the rest runs when the second one agrees.
  if (partner->trade.step < 2) return;
  const Player* full = !hasRoomFor(player, partner->trade)   ? &player
                       : !hasRoomFor(*partner, player.trade) ? partner
                                                             : nullptr;
  if (full || !isOfferUnchanged(player) || !isOfferUnchanged(*partner)) {
    if (full)
      for (Player* one : {&player, partner}) notice(*one, "Hành trang của " + full->self.name + " đã đầy");
    // cancelTrade informs only the partner, so this player is told here.
    player.session.send(Out(Cmd::Close));
    notice(player, cancelled);
    return cancelTrade(game, player);
  }
  exchange(game, player, *partner);
}

void onEnd(Game& game, Player& player, Reader&) { cancelTrade(game, player); }

const InGameHandlers rows{{Cmd::AskTrade, onAsk},      {Cmd::AcceptTrade, onAccept},      {Cmd::TradeOffer, onLock},
                          {Cmd::TradeAgreed, onAgree}, {Cmd::RefuseInvitation, onRefuse}, {Cmd::Close, onEnd}};

}  // namespace

void endTrade(Game& game, Player& player) { cancelTrade(game, player); }

// Reads the partner's locked copy, not the partner's bag. Null without a trade or past the end of
// the offer.
const Item* offeredItem(Game& game, const Player& player, std::size_t index) {
  const Player* partner = partnerOf(game, player);
  return partner && index < partner->trade.offer.size() ? &partner->trade.offer[index].second : nullptr;
}

}  // namespace practice
