// Small things that a character does by itself, as its player has set them: it uses potions, food and buffs, spends
// points, and revives a chosen player. It does them with and without a mode of automatic play, also while it travels.
#include "auto/steps/upkeep.h"

#include <array>
#include <cstdlib>
#include <utility>

#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/steps/AutoPkRules.h"
#include "base/base.h"
#include "game/fight/CastWithoutSelecting.h"
#include "game/fight/attack_rules.h"
#include "game/settings/settings.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "ui/InfoMe.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/auto_state.h"
#include "world/characters/Char.h"
#include "world/characters/clone.h"
#include "world/kinds.h"

namespace {
constexpr int buffMs = 500, reviveMs = 500, pointsMs = 1000, lateMs = 10000, noticeMs = 5000;
constexpr int burnSkill = 6, shieldSkill = 31;

// Each TAB has its own copy through tab<State>(), so the pauses and notices of one account don't
// hold back another.
struct State {
  bool isSchoolTold = false;  // the player was told that only a character with a class can add potential points
  std::int64_t lastSkillPoints = 0;
  // The id of the skill that got the last points. Each level has its own id, so an unchanged id means that the server
  // hasn't replied yet.
  int grownSkill = -1;
  // Kept apart from lastRevival, so that telling the player about the distance doesn't delay the
  // cast once the target is in range.
  std::int64_t lastTooFar = 0;
  std::int64_t lastRevival = 0;
  std::int64_t lastBuff = 0;
};

std::int64_t now() { return mSystem::currentTimeMillis(); }
// Both must hold: a character without hp counts as dead even while isDead() is still false.
bool isAlive(const Char& c) { return !c.isDead() && c.hp > 0; }

void notice(const std::string& text) { InfoMe::showSystemMessageStyled(text, mFont::style10); }

// ---- Points

void spendPotential(Char& c, const Preferences& settings) {
  if (!settings.isAutoPotential || c.potentialPoints <= 0 || GameScr::getIsSettingsPanel()) return;
  if (c.getClassId() == ClassId::none) {
    // The exchange lets the notice through once per TAB. The points stay unspent, so this branch
    // is reached again on later passes.
    if (!std::exchange(tab<State>().isSchoolTold, true)) notice(mResources::schoolFirst);
    return;
  }
  const int stat = settings.autoPotentialMode;
  Service::GetCurrent()->addPotentialPoints(stat, c.potentialPoints);
  notice(text(mResources::addedPointsTo, " ", mResources::potentialNames[stat], " ", c.potentialPoints, " ",
              mResources::potentialPointsCaption));
  // Must come after the request and the notice, which both read the number. With zero here the
  // next pass stops at the first check instead of sending the same points again.
  c.potentialPoints = 0;
}

// The setting is changed for good, not just skipped: otherwise the same notice would come up again
// with each later pass.
void switchOffSkillPoints(Preferences& settings, const std::string& why) {
  settings.isAutoSkill = false;
  ClientSettings::save();
  notice(why);
}

// The number of levels of the skill that the character can buy now.
int affordableLevels(const Char& c, const Skill& skill) {
  const auto& t = *skill.template_;
  int levels = 0;
  // Levels are bought in order at one point each, so the first one that is absent or needs a
  // higher character level ends the count. With skill.point 3, 4 points to spend, and levels 4 and
  // 5 within reach but 6 not, the result is 2.
  for (int next = skill.point + 1; next < t.levels.size() && next <= t.maxPoint && levels < c.skillPoints; next++) {
    if (!t.levels[next] || t.levels[next]->level > c.level) break;
    levels++;
  }
  return levels;
}

// The learned skill that gets the points; null: none.
Ref<Skill> chosenSkill(const Char& c, const Preferences& settings) {
  // An index into autoSkillLevels; one outside the table chooses no skill, and no points are
  // spent.
  const int tier = settings.autoSkillMode;
  if (tier < 0 || tier >= int(autoSkillLevels.size())) return nullptr;
  for (auto& skill : c.skills) {
    if (!skill) continue;
    const auto& levels = skill->template_->levels;
    // A skill is recognised by the character level that its first level requires, not by its id.
    // If several match, the first in the character's list wins.
    if (levels.size() > 1 && levels[1] && levels[1]->level == autoSkillLevels[std::size_t(tier)]) return skill;
  }
  return nullptr;
}

void spendOn(Char& c, const Skill& skill, Preferences& settings) {
  const auto& t = *skill.template_;
  if (isCloneSkill(t.id)) return switchOffSkillPoints(settings, mResources::cloneSkillGrowsItself);
  if (skill.point >= t.maxPoint)
    return switchOffSkillPoints(settings, text(mResources::skillWord, " ", t.name, " ", mResources::skillAtMaximum));
  const int levels = affordableLevels(c, skill);
  auto& s = tab<State>();
  // Say skill id 40 got points: 1500 ms later pointsMs has passed, but while the id is still 40
  // nothing is sent. A new id frees the way at once, and after more than 10000 ms the request is
  // repeated.
  const bool isAwaited = s.grownSkill == skill.skillId && now() - s.lastSkillPoints <= lateMs;
  if (levels == 0 || isAwaited) return;
  s.lastSkillPoints = now();
  s.grownSkill = skill.skillId;
  Service::GetCurrent()->addSkillPoints(t.id, levels);
  notice(text(mResources::addedToSkill, " ", t.name, " ", levels, " ", mResources::pointsUnit));
  // affordableLevels never returns more than skillPoints, so this can't go below zero.
  c.skillPoints -= levels;
}

// Skill points wait while the settings panel is open, as potential points do, so nothing is spent
// while the player may still be choosing.
void spendSkillPoints(Char& c, Preferences& settings) {
  if (!settings.isAutoSkill || c.skillPoints <= 0 || GameScr::getIsSettingsPanel()) return;
  if (now() - tab<State>().lastSkillPoints <= pointsMs) return;
  if (const auto skill = chosenSkill(c, settings)) spendOn(c, *skill, settings);
}

// ---- Buffs

bool isWanted(const SkillTemplate& t, const Preferences& settings, bool wantsClone) {
  if (t.type == SkillTemplate::ATTACK) return false;  // on some servers, the skills with the ids below are attacks
  // The skills with a setting of their own are decided before the general rule in the last line;
  // otherwise isABuff would cast them although their own setting is off.
  if (isCloneSkill(t.id)) return wantsClone;
  if (t.id == shieldSkill) return settings.isAutoManaShield;
  if (t.id == burnSkill || t.id == SkillId::hide) return settings.isAutoBurnAndHide;
  return settings.isABuff && !settings.AutoFiveSkills && t.type == SkillTemplate::ON_ONESELF;
}

// True if the skill can be cast now, without interrupting an attack of the player.
bool canCast(const Char& c, const Ref<Skill>& skill) {
  // With a mode running only the mana is compared here, since buff() has already ruled out a
  // cooldown.
  return Handle::GetCurrentAuto() ? c.mp >= skill->manaUse : !c.skillPaint && GameScr::canUseSkill(skill);
}

// Casts at most one skill per pass and then pauses for buffMs; earlier skills in the character's
// list go first.
void buff(Char& c, const Preferences& settings) {
  const bool wantsClone = settings.isAutoClone || AutoPkRules::WantsClone();
  const bool isAnyOn = settings.isABuff || settings.isAutoManaShield || settings.isAutoBurnAndHide || wantsClone;
  if (!isAnyOn || now() - tab<State>().lastBuff <= buffMs) return;
  for (auto& skill : c.skills) {
    // A skill whose effect still shows on the character is passed over, so it is renewed only
    // after it has ended.
    if (!skill || skill->isCooldown() || c.showsEffect(skill->template_->iconId, 1)) continue;
    if (!isWanted(*skill->template_, settings, wantsClone) || !IsOfUse(*skill->template_)) continue;
    if (!canCast(c, skill)) continue;
    CastWithoutSelecting(skill);
    // Set only after a cast: a pass that finds nothing to cast doesn't postpone the next one.
    tab<State>().lastBuff = now();
    return;
  }
}

// ---- Reviving somebody

void reviveChosen(Char& c, const Preferences& settings) {
  const int targetId = Char::getReviveTargetId();
  if (!settings.isAResuscitate || c.getClassId() != ClassId::healer || targetId <= 0) return;
  auto target = GameScr::findCharInMap(targetId);
  // The died flag counts as well as the present state: a target that looks alive still gets the
  // cast while the flag is set.
  if (!target || (isAlive(*target) && !Char::getReviveTargetDied())) return;
  auto it = std::ranges::find_if(c.skills, [](auto& s) { return s && s->template_->type == SkillTemplate::REVIVE; });
  if (it == c.skills.end()) return;
  const auto skill = *it;
  // The range is a box, checked on each axis by itself, and its edge is outside: with dx 60 a
  // distance of 59 is enough, 60 is not.
  if (std::abs(target->getX() - c.getX()) < skill->dx && std::abs(target->getY() - c.getY()) < skill->dy) {
    auto& last = tab<State>().lastRevival;
    // Leaving here keeps the died flag, so the revival is tried again when the skill and the mana
    // are ready.
    if (now() - last < reviveMs || skill->isCooldown() || c.mp < skill->manaUse) return;
    last = now();
    CastWithoutSelecting(skill, target);
    // Without this a living target would get the cast again and again, because the flag alone is
    // enough to pass the check above.
    Char::setReviveTargetDied(false);
  } else if (auto& last = tab<State>().lastTooFar; now() - last >= noticeMs) {
    last = now();
    InfoMe::showSystemMessageStyled(mResources::tooFarToRevive, mFont::style10);
  }
}

// Fits a function that takes the character and its settings to the form that AutoStep calls. It
// returns GoOn whatever the step did, and it needs an own character to exist.
template <auto step>
AutoStep::Result run() {
  step(*Char::ownChar(), ClientSettings::getPreferences());
  return AutoStep::GoOn;
}

void drinkAndEat(Char&, const Preferences&) { Auto::TickSupport(); }

const AutoStep steps[] = {{AutoStep::Upkeep, "potions and food", run<drinkAndEat>},
                          {AutoStep::Upkeep, "potential points", run<spendPotential>},
                          {AutoStep::Upkeep, "skill points", run<spendSkillPoints>},
                          {AutoStep::Upkeep, "buffs", run<buff>},
                          {AutoStep::Upkeep, "revive", run<reviveChosen>}};
}  // namespace

// buff() asks this after the settings: hiding waits until the character is hurt, and a clone is
// called only by the main body while none is on the map.
bool IsOfUse(const SkillTemplate& skill) {
  const auto& own = *Char::ownChar();
  if (skill.id == SkillId::hide) return Auto::IsHurt(own);
  return !isCloneSkill(skill.id) || (own.isMainBody && !isCloneOnMap(own));
}

// Doesn't look at isAutoSkill, so it also counts while automatic spending is off. A clone skill
// gives 0 because spendOn refuses it, and so does a skill at its maximum.
int countAffordableSkillLevels() {
  const auto& own = *Char::ownChar();
  const auto skill = chosenSkill(own, ClientSettings::getPreferences());
  return skill && !isCloneSkill(skill->template_->id) ? affordableLevels(own, *skill) : 0;
}
