/*
 * Keeps one shared list of tests, starting with TileMap::isTravelling; a single true result makes
 * the current account busy.
 */
#include "auto/auto_busy.h"

#include <algorithm>
#include <vector>

#include "auto/travel.h"

namespace {
auto& tests() {
  // Created on first use, so AutoBusy objects in other files can register during static
  // initialisation.
  static std::vector<bool (*)()> all{TileMap::isTravelling};
  return all;
}
}  // namespace

GameScr::AutoBusy::AutoBusy(bool (*test)()) { tests().push_back(test); }

bool GameScr::isAutoBusy() {
  return std::ranges::any_of(tests(), [](auto test) { return test(); });
}
