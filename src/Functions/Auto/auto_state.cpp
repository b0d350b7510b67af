/*
 * Keeps the auto settings and the chosen targets of each tab and hands them out by reference.
 */
#include "Functions/Auto/auto_state.h"

#include "app/moments.h"

namespace {
struct State {
  static constexpr bool endsWithCharacter = true;
  AUTO_STATE(TAB_FIELD)
  MyVector<Mob> targetMobs;
  MyVector<Char> targetChars;
};

// Empties both lists when the character is back in the game, so no objects from before remain as
// targets.
const At backInGame(Moment::BackInGame, "auto targets", [] {
  tab<State>().targetMobs.removeAllElements();
  tab<State>().targetChars.removeAllElements();
});
}  // namespace

namespace Handle {
AUTO_STATE(TAB_DEFINE)
MyVector<Mob>& GetTargetMobs() { return tab<State>().targetMobs; }
MyVector<Char>& GetTargetChars() { return tab<State>().targetChars; }
}  // namespace Handle
