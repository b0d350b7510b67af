/*
 * Gives prizes and writes them into messages; the sign of Prize::what chooses the way, since item
 * ids start at 0 and the kinds of money are negative.
 */
#include "prizes.h"

#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

int& purseOf(Character& c, int money) { return money == Prize::Xu ? c.xu : money == Prize::Luong ? c.luong : c.yen; }

}  // namespace

bool givePrizes(Game& game, Player& player, const Prizes& prizes) {
  const auto items = std::count_if(prizes.begin(), prizes.end(), [](const Prize& p) { return p.isItem(); });
  // Checked before anything is given, so a refusal changes nothing. Each item prize counts as one
  // free slot, even if it might stack: two items and 500 yen need two slots.
  if (countFreeSlots(player) < items) return false;
  for (const Prize& prize : prizes) {
    if (prize.isItem()) give(game, player, {prize.what, prize.count});
    else purseOf(player.self, prize.what) += prize.count;
  }
  sendMoney(player);
  return true;
}

int prizeIcon(const Game& game, const Prize& prize) {
  constexpr int xuIcon = 300010, luongIcon = 300009, yenIcon = 493;
  if (prize.isItem()) return game.content.item(prize.what).icon;
  return prize.what == Prize::Xu ? xuIcon : prize.what == Prize::Luong ? luongIcon : yenIcon;
}

void writePrizeItem(Out& out, const Game& game, const Prize& prize) {
  const auto& options = game.content.item(prize.what).options;
  out.s16(prize.what).s8(0).flag(false).s64(-1).s8(0).u8(int(options.size()));
  for (const auto& [option, value] : options) out.u8(option).s32(value);
  out.u16(prize.count);
}

}  // namespace practice
