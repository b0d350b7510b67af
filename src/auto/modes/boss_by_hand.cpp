// Prefers bosses (Preferences::PriorityBoss) also while no mode runs, if the character attacks by itself.
#include "app/GameCanvas.h"
#include "auto/Auto.h"
#include "auto/auto_state.h"
#include "game/fight/auto_attack.h"
#include "game/fight/auto_rules.h"
#include "game/fight/loot_walk.h"
#include "tabs/moments.h"
#include "world/Char.h"
#include "world/Mob.h"

namespace {
// Never started as a mode: preferBoss makes one just to call FindPriorityTarget, which it inherits
// from Auto.
struct ByHand : Auto {
  std::string ToString() const override { return ""; }
  void Run() override {}
};

// A running mode chooses its own targets, so this steps back for it, as it does while the game is
// loading or busy. If no boss is found, the present target stays.
void preferBoss() {
  const bool fights = GameScr::getAutoAttackState() > 0 || GameScr::getIsTuDanh();
  if (!fights || Handle::GetCurrentAuto() || GameCanvas::isLoading() || GameScr::isAutoBusy() ||
      GameScr::isHutPickActive())
    return;
  if (const auto boss = make<ByHand>()->FindPriorityTarget(-1, -1)) Char::ownChar()->mobFocus = boss;
}
const At rows[] = {{Moment::TabTick, "boss by hand", preferBoss}};
}  // namespace
