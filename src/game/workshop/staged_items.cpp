/*
 * Expands the rows of STAGED_ITEMS into stored fields and their accessors.
 */
#include "game/workshop/staged_items.h"

namespace {
using namespace GameScr;
struct State {
  STAGED_ITEMS(TAB_FIELD)
};
}  // namespace

namespace GameScr {
STAGED_ITEMS(TAB_DEFINE)
}
