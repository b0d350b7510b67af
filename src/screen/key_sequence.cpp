/*
 * Keeps the last six keys in a fixed array for the current tab, with -1 in unused places, and
 * sends every pushed key on at once.
 */
#include "screen/key_sequence.h"

#include <algorithm>

#include "requests/Service.h"
#include "tabs/tab.h"

namespace {
struct State {
  std::array<int, 6> keys{-1, -1, -1, -1, -1, -1};
};
}  // namespace

namespace GameScr {
std::array<int, 6>& getKeySequence() { return tab<State>().keys; }
void resetKeySequence() { getKeySequence().fill(-1); }
void pushKeySequence(int key) {
  auto& keys = getKeySequence();
  // The rotation brings the oldest key to the end, where the new one overwrites it: 5 6 7 becomes
  // 6 7 5, then 6 7 8.
  std::ranges::rotate(keys, keys.begin() + 1);
  keys.back() = key;
  Service::GetCurrent()->sendComboKey(key);
}
}  // namespace GameScr
