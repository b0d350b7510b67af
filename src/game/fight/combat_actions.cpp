// What the buttons of a fight do.
#include "auto/Handle.h"
#include "auto/auto_state.h"
#include "auto/modes/Buff.h"
#include "auto/modes/Hunt.h"
#include "game/fight/auto_attack.h"
#include "game/fight/auto_rules.h"
#include "game/fight/combat_hud.h"
#include "game/fight/skill_use.h"
#include "game/people/people_panels.h"
#include "platform/Sound.h"
#include "world/Char.h"

namespace {
constexpr float longPress = 0.8f;

// One press ends whichever kind of automatic play is running, and only if none is does it start
// the hunt. The states 10 down to 2 don't count as running here.
void toggleAuto() {
  using namespace GameScr;
  if (Buff::IsLeaderAuto()) return Buff::ToggleLeaderAuto();
  if (Handle::GetCurrentAuto() || getAutoAttackState() == 1 || getIsTuDanh()) {
    setAutoAttackState(0);
    setIsTuDanh(false);
    return Handle::EndAuto();
  }
  Hunt::Toggle();
}
}  // namespace

void GameScr::onCombatHudButton(int button, float heldSeconds) {
  // The attack button and the four skill buttons have the numbers 0 to 4, which serve directly as
  // skill slots. They return before the click sound.
  if (button <= SkillButton4) return useSkillSlot(button);
  Sound::click();
  switch (button) {
    case HpButton: return useHpPotion();
    case MpButton: return useMpPotion();
    case NextButton: return heldSeconds >= longPress ? openCharsInMapPanel() : Char::ownChar()->nextFocus();
    default: return toggleAuto();
  }
}
