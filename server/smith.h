#pragma once
// What the smith's work costs and how likely it succeeds. The program has the same tables and shows them in advance.

#include <array>
#include <vector>

#include "game.h"

namespace practice {

struct SmithTables {
  std::vector<int> stones;                        // points of each stone
  std::vector<int> refining;                      // cost, by the stone that comes out
  std::array<std::vector<int>, 3> points, costs;  // by the level to leave: armour, jewellery, weapons
  std::vector<int> gold, chances;                 // of the careful way; the highest, in percent
};
const SmithTables& smithTables();

int upgradeGroup(const ItemKind& kind);      // of points and costs; -1: it can't be upgraded
bool pay(Player& player, int cost);          // in yên, then xu. False: too poor, and nothing is taken
Out& money(Out& out, const Player& player);  // as the answers of the workshops tell it

}  // namespace practice
