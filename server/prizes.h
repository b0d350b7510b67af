#pragma once
// The prizes of welfare, activities, gift codes and letters: gives them to a player, and writes them into messages.

#include <vector>

#include "game.h"

namespace practice {

struct Prize {
  enum Money { Xu = -1, Yen = -2, Luong = -3 };
  int what = Yen, count = 0;  // what: an item's id, or a Money

  bool isItem() const { return what >= 0; }
};
using Prizes = std::vector<Prize>;

bool givePrizes(Game& game, Player& player, const Prizes& prizes);  // all, or none when the bag has no room
int prizeIcon(const Game& game, const Prize& prize);
void writePrizeItem(Out& out, const Game& game, const Prize& prize);

}  // namespace practice
