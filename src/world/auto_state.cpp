#include "world/auto_state.h"

namespace {
struct State {
  AUTO_STATE(TAB_FIELD)
};
}  // namespace

namespace Handle {
AUTO_STATE(TAB_DEFINE)
}  // namespace Handle
