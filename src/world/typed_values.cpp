/*
 * Expands the rows of TYPED_RANGES into the fields of State and their accessors.
 */
#include "world/typed_values.h"

namespace {
struct State {
  TYPED_RANGES(TAB_FIELD)
};
}  // namespace

namespace TypedValues {
TYPED_RANGES(TAB_DEFINE)
}  // namespace TypedValues
