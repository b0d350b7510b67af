#include "Functions/Auto/auto_state.h"

namespace {
struct State {
  static constexpr bool endsWithCharacter = true;
  AUTO_STATE(TAB_FIELD)
  MyVector<Mob> targetMobs;
  MyVector<Char> targetChars;
};
}  // namespace

namespace Handle {
AUTO_STATE(TAB_DEFINE)
MyVector<Mob>& GetTargetMobs() { return tab<State>().targetMobs; }
MyVector<Char>& GetTargetChars() { return tab<State>().targetChars; }
}  // namespace Handle
