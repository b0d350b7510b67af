/*
 * Carries an attack from the cast to the message for the server. castSelectedSkill() spends the
 * MP, starts the cooldown and keeps the skill in the tab's Cast. Later the moment CastHits runs
 * performAttack(), which attacks with the kept skill, and then restoreLastSkill(), which may
 * change the selection. The targets are gathered at the hit, so a change of focus during the cast
 * changes whom the attack strikes.
 */
#include "game/fight/own_attack.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "base/guard.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/auto_state.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/effects/SkillPaint.h"
#include "world/effects/hits.h"
#include "world/monsters/Mob.h"
#include "world/surroundings.h"

namespace {
constexpr int restoreMs = 500;
constexpr int rootingSkill = 42;

using Targets = std::pair<MyVector<Mob>, MyVector<Char>>;

struct Cast {
  enum { endsWithCharacter };
  Ref<Skill> skill;             // the skill of the last cast
  bool isKeySkill = false;      // the player has cast the skill with its own key
  std::int64_t restoredAt = 0;  // when restoreLastSkill() last ran, in ms
};

// Does nothing if the skill is selected already, so performAttack() sends no extra messages when
// the player has kept the same skill during the cast.
void selectOwnSkill(Char& own, const Ref<Skill>& skill) {
  if (!skill || skill == own.selectedSkill) return;
  own.selectedSkill = skill;
  Service::GetCurrent()->selectSkill(skill->template_->id);
}

class TargetSearch {
 public:
  explicit TargetSearch(const Char& own)
      : own_(own), rangeX_(own.skillRangeX()), rangeY_(own.skillRangeY()), maxTargets_(own.selectedSkill->maxTargets) {}

  // The focus comes first and counts towards maxTargets. With maxTargets 3 and a player in focus,
  // up to two more players near that player are added, and monsters get only the places still
  // free. A monster in focus reverses this order.
  Targets find() {
    if (auto c = own_.charFocus.get()) {
      chars_.addElement(c);
      addChars(*c);
      addMobs(*c, rangeX_, rangeY_, true);
    } else if (auto m = own_.mobFocus.get(); m && m->isAlive()) {
      mobs_.addElement(m);
      // Other monsters count within 100 by 50 of the focus, on both sides of the character and
      // whatever the range of the skill. Players must be in front and within the skill's range.
      addMobs(*m, 100, 50, false);
      addChars(*m);
    }
    return {mobs_, chars_};
  }

 private:
  bool isFull() const { return mobs_.size() + chars_.size() >= maxTargets_; }

  template <class A, class B>
  bool isNear(const A& a, const B& b, int dx, int dy, bool mustBeInFront) const {
    // A target at the same x as the character counts as in front, whichever way the character
    // faces.
    const bool isInFront = own_.dir > 0 ? a.getX() >= own_.getX() : a.getX() <= own_.getX();
    return std::abs(a.getX() - b.getX()) <= dx && std::abs(a.getY() - b.getY()) <= dy && (isInFront || !mustBeInFront);
  }

  template <class T>
  void addMobs(const T& centre, int dx, int dy, bool mustBeInFront) {
    for (auto& m : GameScr::getMobs()) {
      if (isFull()) return;
      const bool isTaken = !m || mobs_.contains(m);
      if (!isTaken && m->isAlive() && isNear(*m, centre, dx, dy, mustBeInFront)) mobs_.addElement(m);
    }
  }

  template <class T>
  void addChars(const T& centre) {
    for (auto& c : GameScr::getCharsInMap()) {
      if (isFull()) return;
      if (!c || chars_.contains(c) || c->state == Char::STATE_REMOVED || c->isInvisible) continue;
      if (Char::isTargetable(c) && isNear(*c, centre, rangeX_, rangeY_, true)) chars_.addElement(c);
    }
  }

  const Char& own_;
  int rangeX_, rangeY_, maxTargets_;
  MyVector<Mob> mobs_;
  MyVector<Char> chars_;
};

void strikeFocus(Char& own) {
  auto& skill = *own.selectedSkill;
  if (skill.template_->id == rootingSkill && !skill.isCooldown()) {
    own.isRooted = true;
    own.rootedSince = mSystem::currentTimeMillis();
  }
  if (!own.skillPaint || (!own.mobFocus && !Char::isTargetable(own.charFocus.get()))) return;
  const auto [mobs, chars] = TargetSearch(own).find();
  showHits(own, mobs, chars);
  const int kind = own.mobFocus ? 1 : own.charFocus ? 2 : 0;
  if (auto service = Service::GetCurrent()) service->sendAttack(mobs, chars, kind);
}

// The player may have selected another skill since the cast began. Attack with the skill of the cast, because its MP
// and cooldown have been spent.
void performAttack(Char& own) {
  // If A was cast and B is selected now, the server receives: select A, attack, select B.
  const auto next = own.selectedSkill;
  if (!next) return;  // a change of class deselects the skill
  selectOwnSkill(own, tab<Cast>().skill);
  guard("own attack", [&] { strikeFocus(own); });
  selectOwnSkill(own, next);
}

// Selects the last attack skill again after the cast of another skill.
void restoreLastSkill(Char& own) {
  if (!own.selectedSkill || !own.selectedSkill->template_) return;
  auto isAttack = [](const Ref<Skill>& s) { return s && s->template_ && s->template_->type == SkillTemplate::ATTACK; };
  auto& cast = tab<Cast>();
  const auto now = mSystem::currentTimeMillis();
  // A selected skill of another type gives way at once to a lastSkill that is an attack skill. In
  // the other cases the rest runs at most once in restoreMs: after a key skill it goes back to
  // such a lastSkill; otherwise a selected attack skill becomes the new lastSkill, except in
  // auto-attack state 1.
  if (isAttack(own.selectedSkill) || !isAttack(own.lastSkill)) {
    if (now - cast.restoredAt < restoreMs) return;
    if (!cast.isKeySkill || !isAttack(own.lastSkill)) {
      if (isAttack(own.selectedSkill) && GameScr::getAutoAttackState() != 1) own.lastSkill = own.selectedSkill;
      cast.restoredAt = now;
      return;
    }
  }
  own.selectedSkill = own.lastSkill;
  if (auto service = Service::GetCurrent()) service->selectSkill(own.selectedSkill->template_->id);
  cast.restoredAt = now;
}

const At castHits{Moment::CastHits, "attack", [] {
                    const auto own = Char::ownChar();
                    // The modes of automatic play send their attacks themselves.
                    if (!Handle::GetCurrentAuto()) performAttack(*own);
                    restoreLastSkill(*own);
                  }};
}  // namespace

// A skill must be selected before the call, because it is used without a check for null.
void GameScr::castSelectedSkill(bool isKeySkill) {
  const auto own = Char::ownChar();
  const auto& skill = own->selectedSkill;
  const auto animation = SkillPaint::find(skill->template_->id);
  auto& cast = tab<Cast>();
  cast.isKeySkill = isKeySkill;
  if (Handle::GetCurrentAuto() || !animation || skill->isCooldown()) return;
  cast.skill = skill;
  skill->lastTimeUse = mSystem::currentTimeMillis();
  // MP stops at 0: with 5 left, a skill that takes 8 leaves 0, not -3.
  own->mp = std::max(0, own->mp - skill->manaUse);
  own->castSkill(animation, 0);
}
