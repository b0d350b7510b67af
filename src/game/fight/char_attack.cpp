// Attacks: whom the player's character may hit, the steps of a cast, and its targets. Casts of other players run in the
// same way, but the server names their targets.
#include <cstdlib>
#include <utility>
#include <vector>

#include "auto/auto_state.h"
#include "base/guard.h"
#include "base/random.h"
#include "game/screen/GameScr.h"
#include "map/TileMap.h"
#include "map/tiles.h"
#include "platform/Sound.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "world/Arrow.h"
#include "world/Char.h"
#include "world/EffectCharPaint.h"
#include "world/Lightning.h"
#include "world/Mob.h"
#include "world/Skill.h"
#include "world/SkillPaint.h"
#include "world/SkillTemplate.h"
#include "world/camera.h"
#include "world/hit_effects.h"
#include "world/hits.h"
#include "world/kinds.h"
#include "world/own_action.h"

namespace {
constexpr int restoreMs = 500;
constexpr int rootingSkill = 42;

using Targets = std::pair<MyVector<Mob>, MyVector<Char>>;

struct Cast {
  enum { endsWithCharacter };
  Ref<Skill> skill;  // the skill of the last cast of the player's character
};

// Does nothing for a null skill or the one already selected, so attackAsOwn() sends no skill
// changes in the usual case that the player kept the skill.
void selectOwnSkill(Char& own, const Ref<Skill>& skill) {
  if (!skill || skill == own.selectedSkill) return;
  own.selectedSkill = skill;
  Service::GetCurrent()->selectSkill(skill->template_->id);
}

bool isFaction(const Char& c) { return c.pkType >= Char::FACTION_4 && c.pkType <= Char::FACTION_7; }

// True if the two characters may fight each other: because of their factions, open PK modes or a duel, or because
// one of them hunts the other.
bool isEnemy(const Char& me, const Char& c) {
  // The order sets the priorities. A duel counts even on a peaceful map; a hunt counts between
  // members of a party, but not on a peaceful map. The tests for 0 or more keep a negative id from
  // matching anyone.
  if (me.duelCharId >= 0 && me.duelCharId == c.charId) return true;
  if (Char::isOnPeacefulMap()) return false;
  if (me.huntCharId >= 0 && me.huntCharId == c.charId) return true;
  if (c.huntCharId >= 0 && c.huntCharId == me.charId) return true;
  if (Char::isInParty(c)) return false;
  if (isFaction(me) && isFaction(c) && me.pkType != c.pkType) return true;
  // One side with PK_TYPE_3 is enough for a fight, whereas PK_TYPE_1 is needed on both sides.
  if (me.pkType == Char::PK_TYPE_3 || c.pkType == Char::PK_TYPE_3) return true;
  return me.pkType == Char::PK_TYPE_1 && c.pkType == Char::PK_TYPE_1;
}

const std::vector<SkillInfoPaint>& stepsOf(const Char& c) {
  return c.skillPaintKind == 0 ? c.skillPaint->groundSteps : c.skillPaint->airSteps;
}

// ---- The steps of a cast

void stepEffects(Char& c) {
  // An effect frees its slot after its last frame: with 4 frames, the step from frame 3 to 4
  // empties it.
  for (auto& e : c.castEffects)
    if (e.anim && ++e.frame >= int(e.anim->frames.size())) e = {};
}

void startEffects(Char& c, const SkillInfoPaint& s) {
  const std::array<std::array<int, 3>, 3> wanted{{{s.effect0, s.effect0Dx, s.effect0Dy},
                                                  {s.effect1, s.effect1Dx, s.effect1Dy},
                                                  {s.effect2, s.effect2Dx, s.effect2Dy}}};
  for (std::size_t i = 0; i < wanted.size(); i++) {
    const auto& [effect, dx, dy] = wanted[i];
    auto& slot = c.castEffects[i];
    // Effect ids in a step count from 1, and 0 means none, hence the minus 1. A step without an
    // effect leaves the one in the slot running; below, it can only fill in offsets that are still
    // 0.
    if (effect != 0) slot = {EffectCharPaint::find(effect - 1), 0, dx, dy};
    if (slot.dx == 0) slot.dx = dx;
    if (slot.dy == 0) slot.dy = dy;
  }
  // Arrow ids count from 1 too. The arrow starts at the character's position plus the offset of
  // this step, and while it exists isHitMoment() stays false.
  if (auto look = s.arrowId != 0 ? Arrowpaint::find(s.arrowId - 1) : Ref<Arrowpaint>())
    c.arrow = make<Arrow>(self(&c), look, c.x + s.arrowDx, c.y + s.arrowDy);
}

void showNextStep(Char& c) {
  // The running effects move on before new ones start; otherwise a new effect would lose its frame
  // 0.
  stepEffects(c);
  const auto& steps = stepsOf(c);
  // All steps have been shown, but the cast can last longer while its arrow flies. Until then
  // there is no cast frame.
  if (c.skillStep >= int(steps.size())) {
    c.castFrame = -1;
    return;
  }
  // skillStep is the index of the next step, and so also the number of steps shown so far.
  // isHitMoment() relies on this.
  const auto& step = steps[std::size_t(c.skillStep++)];
  c.castFrame = c.frame = step.frame;
  startEffects(c, step);
}

void clearCast(Char& c) {
  c.skillStep = 0;
  c.castEffects = {};
  c.castFrame = -1;
  // Without this reset strike() would return at once in the next cast.
  c.isHitDone = false;
}

void endCast(Char& c) {
  clearCast(c);
  c.skillPaint = nullptr;
  c.arrow = nullptr;
  // The own character's state is left as it is. Others are put on their feet if there is ground
  // below them, or else set to idle.
  if (c.isOwn) return;
  if (TileMap::hasTileBits(c.x, c.y, TileMap::TILE_GROUND)) c.setStand();
  else c.state = Char::STATE_IDLE;
}

// True when the cast makes its attack: after about two thirds of the animation. If the cast has shot an arrow, the
// attack waits for its arrival.
bool isHitMoment(const Char& c) {
  const int length = int(stepsOf(c).size());
  // With 9 steps the attack comes when 6 have been shown, as 9 - 9 / 3 = 6. The limit of length -
  // 1 puts it before the end of short animations: with 2 steps it comes after the first. The lower
  // limit of 1 serves animations with a single step.
  return !c.isHitDone && !c.arrow && c.skillStep == std::max(1, std::min(length - length / 3, length - 1));
}

bool hasTarget(const Char& c) {
  if (c.mobFocus) return true;
  // The own character needs a player it may attack. For others the server has already chosen, so
  // having one is enough.
  return c.isOwn ? Char::isTargetable(c.charFocus.get()) : bool(c.charFocus);
}

// ---- The targets of an attack

class TargetSearch {
 public:
  explicit TargetSearch(const Char& own)
      : own_(own), rangeX_(own.skillRangeX()), rangeY_(own.skillRangeY()), maxTargets_(own.selectedSkill->maxTargets) {}

  // The selected target is put in first, so that it gets a place before its neighbours use up
  // maxTargets, which counts monsters and characters together. Around a player, characters come
  // before monsters; around a monster it is the other way round. A dead selected monster gives two
  // empty lists.
  Targets find() {
    if (auto c = own_.charFocus.get()) {
      chars_.addElement(c);
      addChars(*c);
      addMobs(*c, rangeX_, rangeY_, true);
    } else if (auto m = own_.mobFocus.get(); m && m->isAlive()) {
      mobs_.addElement(m);
      // Monsters around the selected one are taken from a fixed box of 100 by 50 pixels, also from
      // behind the character. The range of the skill isn't used for them.
      addMobs(*m, 100, 50, false);
      addChars(*m);
    }
    return {mobs_, chars_};
  }

 private:
  bool isFull() const { return mobs_.size() + chars_.size() >= maxTargets_; }

  template <class A, class B>
  bool isNear(const A& a, const B& b, int dx, int dy, bool mustBeInFront) const {
    // Being in front is judged from the attacker, not from the centre of the search. Someone at
    // exactly the attacker's x counts as in front in both directions.
    const bool isInFront = own_.dir > 0 ? a.getX() >= own_.getX() : a.getX() <= own_.getX();
    return std::abs(a.getX() - b.getX()) <= dx && std::abs(a.getY() - b.getY()) <= dy && (isInFront || !mustBeInFront);
  }

  template <class T>
  void addMobs(const T& centre, int dx, int dy, bool mustBeInFront) {
    for (auto& m : GameScr::getMobs()) {
      // Tested before each candidate, because the list may be full from the start: with maxTargets
      // 1 the selected target is the only one.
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
  if (!own.skillPaint || !hasTarget(own)) return;
  const auto [mobs, chars] = TargetSearch(own).find();
  showHits(own, mobs, chars);
  const int kind = own.mobFocus ? 1 : own.charFocus ? 2 : 0;
  if (auto service = Service::GetCurrent()) service->sendAttack(mobs, chars, kind);
}

// The player may have selected another skill since the cast began. Attack with the skill of the cast, because its MP
// and cooldown have been spent.
void attackAsOwn(Char& own) {
  // A copy, because the next call overwrites selectedSkill. The last call gives the player's
  // choice back, and the server hears of both changes.
  const auto next = own.selectedSkill;
  if (!next) return;  // a change of class deselects the skill
  selectOwnSkill(own, tab<Cast>().skill);
  guard("own attack", [&] { strikeFocus(own); });
  selectOwnSkill(own, next);
}

template <class T>
MyVector<T> existing(const std::vector<Weak<T>>& targets) {
  MyVector<T> all;
  // The targets are weak references, so some may have vanished since the server named them; those
  // are left out.
  for (auto& target : targets)
    if (auto t = target.get()) all.addElement(t);
  return all;
}

void attackAsOther(Char& c) {
  if (!c.skillPaint || (!c.mobFocus && !c.charFocus)) return;
  // The exchange empties both lists, so targets that the server named serve for one attack and
  // don't return in the next.
  showHits(c, existing(std::exchange(c.hitMobs, {})), existing(std::exchange(c.hitChars, {})));
}

// ---- Sounds

int attackSound(const Char& c, const SkillPaint& animation) {
  auto oneOf = [](std::array<int, 3> sounds) { return sounds[std::size_t(randomInt(0, 3))]; };
  switch (c.getClassId()) {
    case 0: return 19;
    case 1: return oneOf({20, 29, 30});
    case 2: return 21;
    case 3: return 22;
    case 4: return oneOf({23, 26, 33});
    case 5: return animation.effectId == 41 ? 31 : animation.effectId == 45 ? 32 : 24;
    case 6: return 25;
    default: return -1;
  }
}

void playAttackSound(const Char& c, const SkillPaint& animation) {
  // A class without a sound of its own gives -1 and stays silent. Other characters are played at
  // half the volume of the own one.
  if (const int id = attackSound(c, animation); id >= 0) Sound::playSound(id, c.isOwn ? 0.8f : 0.4f);
}
}  // namespace

// The answer depends on the skill that is selected at the moment, not only on the two characters:
// the same player can stop being a target when another skill is chosen.
bool Char::isTargetable(const Ref<Char>& target) {
  auto me = ownChar();
  auto& skill = me->selectedSkill;
  if (!target || target->isClone || !skill || !skill->template_) return false;
  const int type = skill->template_->type;
  // Skills of these types don't attack characters. Reviving has a request of its own.
  if (type >= SkillTemplate::ON_ONESELF && type <= SkillTemplate::REVIVE) return false;
  if (target->isDead()) return false;
  // From here on there are two separate worlds: PK_CLOSED characters fight only each other,
  // without asking isEnemy(), and the others fight only by the rules of isEnemy().
  if (me->pkType != PK_CLOSED) return target->pkType != PK_CLOSED && isEnemy(*me, *target);
  return target != me && target->pkType == PK_CLOSED && !target->isInvisible && !isInParty(*target) &&
         !isOnPeacefulMap();
}

bool Char::isAudible(const Char& c) {
  if (c.state == STATE_REMOVED || c.isInvisible) return false;
  // Positions are turned into screen coordinates, so a character is heard only while it is within
  // the visible part of the map.
  const int x = c.getX() - GameScr::getCameraX(), y = c.getY() - GameScr::getCameraY();
  return x >= 0 && x <= GameCanvas::width && y >= 10 && y <= GameScr::viewHeight;
}

void Char::castSkill(const Ref<SkillPaint>& animation, int kind) {
  if (Handle::GetCurrentAuto() || !animation) return;
  if (isOwn) {
    if (!selectedSkill || selectedSkill->isCooldown()) return;
    // The skill is remembered, and its cooldown and MP are spent, when the cast begins and not
    // when it hits. Characters of other players skip this block, so only their animation and sound
    // start here.
    tab<Cast>().skill = selectedSkill;
    selectedSkill->lastTimeUse = mSystem::currentTimeMillis();
    mp = std::max(0, mp - selectedSkill->manaUse);
  }
  if (isOwn || isAudible(*this)) playAttackSound(*this, *animation);
  setSkillPaint(animation, kind);
}

// Starts a cast, or stops the present one if the animation is null. The first step is shown at
// once, so skillStep is already 1 on return if the animation has steps. An arrow in flight isn't
// removed.
void Char::setSkillPaint(const Ref<SkillPaint>& animation, int kind) {
  clearCast(*this);
  skillPaint = animation;
  skillPaintKind = kind;
  if (animation) showNextStep(*this);
}

void Char::updateSkillAnimation() {
  if (!skillPaint) return;
  if (isDead()) {
    if (!arrow) setSkillPaint(nullptr, 0);  // an arrow that is in the air still arrives
    return;
  }
  // A monster that is gone ends the cast early, before the test for the hit, so no attack is made
  // on it.
  if (auto m = mobFocus.get(); m && m->status == Mob::GONE) {
    endCast(*this);
    mobFocus = nullptr;
    effectPaints.removeAllElements();
    return;
  }
  // This comes before the end of the cast is tested, because endCast() clears skillPaint, which
  // the attack still needs.
  if (isHitMoment(*this) && hasTarget(*this)) strike();
  if (!arrow && skillStep >= int(stepsOf(*this).size())) return endCast(*this);
  showNextStep(*this);
}

void Char::strike() {
  if (isHitDone) return;
  // Set before the attack, so that another call during it can't strike a second time.
  isHitDone = true;
  performAttack();
  if (isOwn) restoreLastSkill();
}

void Char::performAttack() {
  if (Handle::GetCurrentAuto()) return;
  guard("attack", [&] { isOwn ? attackAsOwn(*this) : attackAsOther(*this); });
}

// After a skill that isn't an attack, goes back to the last attack skill at once. After an attack
// skill it usually just remembers that skill for later; with the skill key held it returns to the
// remembered one, at most once in restoreMs.
void Char::restoreLastSkill() {
  if (!selectedSkill || !selectedSkill->template_) return;
  auto isAttack = [](const Ref<Skill>& s) { return s && s->template_ && s->template_->type == SkillTemplate::ATTACK; };
  const auto now = mSystem::currentTimeMillis();
  if (isAttack(selectedSkill) || !isAttack(lastSkill)) {
    // If lastCastTime is 1000, a call at 1400 changes nothing and one at 1500 goes on.
    if (now - lastCastTime < restoreMs) return;
    if (!skillKeyHeld || !isAttack(lastSkill)) {
      // While automatic attack is fully on, with state 1, the remembered skill is left as it was.
      if (isAttack(selectedSkill) && GameScr::getAutoAttackState() != 1) lastSkill = selectedSkill;
      lastCastTime = now;
      return;
    }
  }
  selectedSkill = lastSkill;
  if (auto service = Service::GetCurrent()) service->selectSkill(selectedSkill->template_->id);
  lastCastTime = now;
}
