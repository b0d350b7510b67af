#include "game/goods/goods_state.h"

namespace {
using namespace GameScr;
struct State {
  STAGED_ITEMS(TAB_FIELD)
};
}  // namespace

namespace GameScr {
STAGED_ITEMS(TAB_DEFINE)
}
