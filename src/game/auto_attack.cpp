/*
 * Keeps the values of the automatic fight for each account and defines their getters and setters.
 */
#include "game/auto_attack.h"

namespace {
struct State {
  AUTO_ATTACK_STATE(TAB_FIELD)
};
}  // namespace

namespace GameScr {
AUTO_ATTACK_STATE(TAB_DEFINE)
}
