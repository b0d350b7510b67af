// While no mode runs but the character attacks by itself, it attacks bosses and other special monsters first
// (Preferences::PriorityBoss).
#include "auto/Auto.h"
#include "auto/auto_attack.h"
#include "auto/auto_busy.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "world/auto_state.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/monsters/Mob.h"

namespace {
struct NoMode : Auto {
  std::string ToString() const override { return ""; }
  void Run() override {}
};

void preferBoss() {
  const bool fights = GameScr::getAutoAttackState() > 0 || GameScr::getIsTuDanh();
  if (!fights || Handle::GetCurrentAuto() || GameCanvas::isLoading() || GameScr::isAutoBusy() ||
      GameScr::isHutPickActive())
    return;
  if (const auto boss = make<NoMode>()->FindPriorityTarget(-1, -1)) Char::ownChar()->mobFocus = boss;
}
const At rows[] = {{Moment::TabTick, "prefer bosses", preferBoss}};
}  // namespace
