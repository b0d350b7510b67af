// Attacks the selected monster or player whenever the skill is ready, without walking there.
#include <cstdlib>

#include "app/ClientSettings.h"
#include "auto/auto_state.h"
#include "auto/steps/AutoFiveSkills.h"
#include "auto/steps/AutoMobAvoid.h"
#include "auto/steps/AutoPkRules.h"
#include "game/fight/auto_attack.h"
#include "game/fight/auto_rules.h"
#include "game/fight/loot_walk.h"
#include "requests/Service.h"
#include "world/Char.h"
#include "world/Mob.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"

namespace {
template <class T>
bool isInReach(const Char& own, const T& target) {
  // The reach is one and a half times the skill's dx, in whole pixels: a dx of 45 gives 67. The
  // height difference isn't looked at.
  return std::abs(own.getX() - target.getX()) <= own.selectedSkill->dx * 3 / 2;
}

void strike(const Char& own, const MyVector<Mob>& mobs, const MyVector<Char>& chars, int kind) {
  const auto skill = own.selectedSkill;
  auto service = Service::GetCurrent();
  // The skill must be named before the attack, so that the server counts the attack for it.
  if (ClientSettings::getPreferences().AutoFiveSkills) service->selectSkill(skill->template_->id);
  service->sendAttack(mobs, chars, kind);
  skill->markUsed(0, true, mobs, chars);
  AutoFiveSkills::NoteCast(skill);
}

// True only if a strike was sent; after false, autoFightStep() tries the selected player. A
// monster to be avoided is also deselected, while a dead or distant one stays selected.
bool strikeMob(Char& own) {
  const auto mob = own.mobFocus.get();
  if (!mob) return false;
  if (!AutoMobAvoid::IsSafeTarget(mob)) {
    own.mobFocus = nullptr;
    return false;
  }
  if (!mob->isAlive() || !isInReach(own, *mob)) return false;
  strike(own, MyVector<Mob>({mob}), {}, 1);
  return true;
}

void strikePlayer(Char& own) {
  const auto player = own.charFocus.get();
  if (!player || player->charId == own.charId || player->hp <= 0 || !AutoPkRules::CanAttack(player)) return;
  // The target is noted before the reach is tested, so also when no strike follows.
  AutoPkRules::NoteTarget(player);
  if (AutoPkRules::PrepareAttack(player) && Char::isTargetable(player) && isInReach(own, *player))
    strike(own, {}, MyVector<Char>({player}), 2);
}
}  // namespace

void GameScr::autoFightStep() {
  const auto own = Char::ownChar();
  if (AutoMobAvoid::MustKeepAway() || isHutPickActive() || isAutoBusy()) return;
  // SelectNext() has to run before selectedSkill is read below, so that the cooldown and MP tests
  // apply to the skill that will strike.
  if (own->hp <= 0 || own->isDead() || !AutoFiveSkills::SelectNext()) return;
  const auto& skill = own->selectedSkill;
  if (!skill || !skill->template_ || skill->isCooldown() || own->mp < skill->manaUse) return;
  if (!strikeMob(*own)) strikePlayer(*own);
}
