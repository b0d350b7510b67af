#pragma once
// The costs and chances of the smith's work. The client gets the same tables and shows them beforehand.

#include <array>
#include <vector>

#include "game.h"

namespace practice {

struct SmithTables {
  std::vector<int> stones;                        // points of each stone
  std::vector<int> refining;                      // cost, by the stone to make
  std::array<std::vector<int>, 3> points, costs;  // for armour, jewellery and weapons: by the item's upgrade
  // By the item's upgrade. gold: lượng for a careful upgrade; chances: the highest chance of a normal one, in percent.
  std::vector<int> gold, chances;
};
const SmithTables& smithTables();

int upgradeGroup(const ItemKind& kind);           // index into SmithTables::points and costs; -1: it can't be upgraded
bool pay(Player& player, int cost);               // pays in yên, then in xu; false: not enough, nothing is taken
Out& writeMoney(Out& out, const Player& player);  // writes the player's lượng, xu and yên

}  // namespace practice
