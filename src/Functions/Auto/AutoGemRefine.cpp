/*
 * Defines the accessors of the tab's flag for an awaited result.
 */
#include "Functions/Auto/AutoGemRefine.h"

namespace {
struct State {
  GEM_REFINE_STATE(TAB_FIELD)
};
}  // namespace

namespace AutoGemRefine {
GEM_REFINE_STATE(TAB_DEFINE)
}
