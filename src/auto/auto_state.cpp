/*
 * Generates the accessors from the AUTO_STATE rows and holds the last attack's targets, which a
 * reconnect empties while the rows stay.
 */
#include "auto/auto_state.h"

#include "tabs/moments.h"

namespace {
struct State {
  AUTO_STATE(TAB_FIELD)
};
struct Targets {
  enum { endsWithCharacter };
  MyVector<Mob> mobs;
  MyVector<Char> chars;
};

const At backInGame(Moment::Reconnected, "auto targets", [] { tab<Targets>() = {}; });
}  // namespace

namespace Handle {
AUTO_STATE(TAB_DEFINE)
MyVector<Mob>& GetTargetMobs() { return tab<Targets>().mobs; }
MyVector<Char>& GetTargetChars() { return tab<Targets>().chars; }
}  // namespace Handle
