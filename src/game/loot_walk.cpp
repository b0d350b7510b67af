/*
 * Keeps the walk's flags for each tab and marks the steps that the walk itself takes.
 */
#include "game/loot_walk.h"

#include "world/Char.h"

namespace {
struct State {
  LOOT_WALK_STATE(TAB_FIELD)
};
}  // namespace

namespace GameScr {
LOOT_WALK_STATE(TAB_DEFINE)

void stepToAsHutPick(int x, int y) {
  // The destructor takes the mark back however stepTo() ends.
  struct Permit {
    Permit() { setHutPickStep(true); }
    ~Permit() { setHutPickStep(false); }
  } permit;
  Char::stepTo(x, y);
}
}  // namespace GameScr
