/*
 * Remembers, for each tab, which slots are waiting for the server to move their contents. begin()
 * and beginSort() add an entry, refused() and endSort() take entries away early, and isMoving()
 * drops those that are over before it answers.
 */
#include "requests/slot_moves.h"

#include <algorithm>
#include <vector>

#include "base/environment.h"
#include "game/workshop/staging.h"
#include "requests/patience.h"
#include "tabs/tab.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
Ref<Item> thingIn(int place, int slot) {
  if (place == Item::BAG) return GameScr::ownItem(slot);  // on the stall, it may come back before the answer
  const auto& box = Char::ownChar()->box;
  return slot >= 0 && slot < box.size() ? box[slot] : nullptr;
}

struct Move {
  int place, slot;
  std::int64_t until;
  Weak<Item> thing = {};
  int quantity = 0;

  bool isOver() const {
    // A sort has no single thing to compare, so here its deadline alone ends it.
    if (steadyMs() >= until || slot == slot_moves::everySlot) return steadyMs() >= until;
    const auto now = thingIn(place, slot);
    // A changed quantity also ends the move, as does an emptied slot.
    return !now || !(now == thing.get()) || now->quantity != quantity;
  }
};
struct State {
  std::vector<Move> moves;
};
}  // namespace

namespace slot_moves {
void beginSort(int place) { tab<State>().moves.push_back({place, everySlot, steadyMs() + patience::answerMs}); }
void endSort(int place) {
  std::erase_if(tab<State>().moves, [&](auto& m) { return m.place == place && m.slot == everySlot; });
}
void begin(int place, int slot, int count) {
  const auto thing = thingIn(place, slot);
  // Taking 5 from a stack of 20 leaves the thing where it is, so nothing is recorded; taking 20 or
  // more records it.
  if (thing && thing->quantity <= count)
    tab<State>().moves.push_back({place, slot, steadyMs() + patience::answerMs, thing, thing->quantity});
}
void refused() {
  std::erase_if(tab<State>().moves, [](auto& m) { return m.slot != everySlot; });
}
bool isMoving(int place, int slot) {
  auto& moves = tab<State>().moves;
  std::erase_if(moves, [](auto& m) { return m.isOver(); });
  return std::ranges::any_of(moves,
                             [&](auto& m) { return m.place == place && (m.slot == slot || m.slot == everySlot); });
}
}  // namespace slot_moves
