#include "requests/slot_moves.h"

#include <algorithm>
#include <vector>

#include "base/environment.h"
#include "tabs/tab.h"

namespace {
struct Move {
  int place, slot;
  std::int64_t until;
};
struct State {
  std::vector<Move> moves;
};
}  // namespace

namespace slot_moves {
void begin(int place, int slot) {
  end(place, slot);
  tab<State>().moves.push_back({place, slot, steadyMs() + longestMs});
}
void end(int place, int slot) {
  std::erase_if(tab<State>().moves, [&](auto& m) { return m.place == place && m.slot == slot; });
}
void refused() {
  std::erase_if(tab<State>().moves, [](auto& m) { return m.slot != everySlot; });
}
bool isMoving(int place, int slot) {
  auto& moves = tab<State>().moves;
  std::erase_if(moves, [](auto& m) { return steadyMs() >= m.until; });
  return std::ranges::any_of(moves,
                             [&](auto& m) { return m.place == place && (m.slot == slot || m.slot == everySlot); });
}
}  // namespace slot_moves
