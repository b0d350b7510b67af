// With Preferences::AutoFiveSkills, the current account's character attacks with all attack skills of the skill bar in
// turn. It also casts the skills that strengthen or hide it when needed, and revives the selected player.
#include <algorithm>
#include <climits>
#include <cstdlib>

#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/auto_busy.h"
#include "auto/steps/AutoFiveSkills.h"
#include "auto/steps/upkeep.h"
#include "game/fight/CastWithoutSelecting.h"
#include "game/fight/skill_slots.h"
#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/kinds.h"

namespace {
constexpr int betweenMs = 150;

struct State {
  enum { endsWithCharacter };
  int firstAttack = 0, firstOther = 0;  // the slots to start with next time
  std::int64_t next = 0;
};

bool isOn() { return ClientSettings::getPreferences().AutoFiveSkills; }
bool isLearned(const Skill& s) { return s.template_ && (s.template_->maxPoint <= 0 || s.point > 0); }
bool isAttack(const Skill& s) { return s.template_->type == SkillTemplate::ATTACK; }

bool canCast(const Ref<Skill>& skill, const Char& c) {
  return !Auto::IsCharDead(c) && skill && isLearned(*skill) && !skill->isCooldown() && c.mp >= skill->manaUse;
}

template <class F>
void eachSlotFrom(int first, F f) {
  const auto& slots = GameScr::getOnscreenSkills();
  for (int i = 0; i < slots.size(); i++)
    if (const auto skill = slots[(first + i) % slots.size()]; skill && isLearned(*skill)) f(skill);
}

// The attack skill that has been ready for the longest time.
Ref<Skill> chooseAttack(const Char& own) {
  Ref<Skill> best;
  const auto readyAt = [](const Skill& s) { return s.lastTimeUse + s.coolDown; };
  eachSlotFrom(tab<State>().firstAttack, [&](auto& skill) {
    if (isAttack(*skill) && canCast(skill, own) && (!best || readyAt(*skill) < readyAt(*best))) best = skill;
  });
  return best;
}

// Called when no attack skill is ready. Tells the player if the skill bar has no attack skill. In a mode,
// restores mana if it isn't enough for any attack skill.
void handleNoReadySkill(const Char& own) {
  int cheapest = INT_MAX;
  eachSlotFrom(0, [&](auto& skill) {
    if (isAttack(*skill)) cheapest = std::min(cheapest, skill->manaUse);
  });
  if (cheapest == INT_MAX) Handle::ShowWaitReason("thanh chiêu không có chiêu đánh");
  else if (own.mp < cheapest && Handle::GetCurrentAuto()) Auto::RestoreMana();
}

// ---- Skills that aren't cast on enemies
bool isNeeded(const Char& own, const SkillTemplate& t) {
  return t.type == SkillTemplate::ON_ONESELF && !own.showsEffect(t.iconId) && IsOfUse(t);
}

bool canRevive(const Char& own, const Skill& skill, const Ref<Char>& other) {
  return skill.template_->type == SkillTemplate::REVIVE && other && Auto::IsCharDead(*other) && !other->isClone &&
         std::abs(own.getX() - other->getX()) <= skill.dx && std::abs(own.getY() - other->getY()) <= skill.dy;
}

AutoStep::Result castSupportSkill() {
  const auto own = Char::ownChar();
  const bool isFree =
      !GameScr::isHutPickActive() && !GameScr::isAutoBusy() && !ClientAutoFlow::IsBusy() && !own->npcFocus;
  if (!isOn() || !isFree || steadyMs() < tab<State>().next) return AutoStep::GoOn;
  const auto other = own->charFocus.get();
  Ref<Skill> chosen;
  bool isForOther = false;
  eachSlotFrom(tab<State>().firstOther, [&](auto& skill) {
    if (chosen || !canCast(skill, *own)) return;
    isForOther = canRevive(*own, *skill, other);
    if (isForOther || isNeeded(*own, *skill->template_)) chosen = skill;
  });
  if (!chosen) return AutoStep::GoOn;
  if (isForOther) CastWithoutSelecting(chosen, other);
  else CastWithoutSelecting(chosen);
  AutoFiveSkills::NoteCast(chosen);
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::LeaderBuff, "skills of the bar", castSupportSkill);

bool isAttackSkill(const Ref<Skill>& skill) { return skill && isLearned(*skill) && isAttack(*skill); }

// Selects an attack skill again, because the player or the server has selected a skill of another kind, which is cast
// only once.
void selectAttackSkill(Char& own) {
  const auto first = std::ranges::find_if(own.skills, isAttackSkill);
  if (isAttackSkill(own.lastSkill)) own.selectedSkill = own.lastSkill;
  else if (first != own.skills.end()) own.selectedSkill = *first;
}
}  // namespace

void AutoFiveSkills::NoteCast(const Ref<Skill>& skill) {
  if (!skill || !skill->template_) return;
  if (!isOn()) {
    if (!isAttack(*skill)) selectAttackSkill(*Char::ownChar());
    return;
  }
  auto& s = tab<State>();
  s.next = steadyMs() + betweenMs;
  const auto& slots = GameScr::getOnscreenSkills();
  const auto it = std::ranges::find_if(
      slots, [&](auto& one) { return one && one->template_ && one->template_->id == skill->template_->id; });
  if (it == slots.end()) return;
  (isAttack(*skill) ? s.firstAttack : s.firstOther) = int(it - slots.begin() + 1) % slots.size();
}

bool AutoFiveSkills::SelectNext() {
  const auto own = Char::ownChar();
  if (!isOn()) {
    const auto selected = own->selectedSkill;
    const bool isCastNow = canCast(selected, *own) && selected->template_->type == SkillTemplate::ON_ONESELF;
    if (!isAttackSkill(selected) && !isCastNow) selectAttackSkill(*own);
    return true;
  }
  if (steadyMs() < tab<State>().next) return false;
  const auto skill = chooseAttack(*own);
  if (skill) own->selectedSkill = own->lastSkill = skill;
  else handleNoReadySkill(*own);
  return bool(skill);
}
