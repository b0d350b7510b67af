/*
 * Keeps the own character's state for each tab and counts potions in the bag afresh on every call.
 */
#include "game/own_state.h"

#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
struct State {
  OWN_STATE(TAB_FIELD)
};

// Adds up quantities, not slots: stacks of 5 and 3 give 8. Empty slots are skipped.
int countOfType(int type) {
  int count = 0;
  for (auto& item : Char::ownChar()->bag)
    if (item && item->template_->type == type) count += item->quantity;
  return count;
}
}  // namespace

namespace GameScr {
OWN_STATE(TAB_DEFINE)
int hpPotionCount() { return countOfType(16); }
int mpPotionCount() { return countOfType(17); }
}  // namespace GameScr
