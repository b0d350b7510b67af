/*
 * Chooses which players the current account's character may attack and gets the server ready for
 * the attack. CanAttack() filters by state, names, map, reach and rule; PrepareAttack() repeats
 * that test, then asks for a missing hunt or PK mode and returns false until the server has
 * applied it. IsInPkFight() also relies on the target that NoteTarget() has stored for a short
 * time. Beside this, one step keeps the PK mode that the rule needs, and another lowers PK points
 * with items. They share one State per tab.
 */
#include "auto/steps/AutoPkRules.h"

#include <array>
#include <cstdlib>
#include <optional>

#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/bag/item_queue.h"
#include "auto/own_accounts.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "requests/reply_timeout.h"
#include "settings/ClientSettings.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
using namespace AutoPkRules;
constexpr int fightMs = 1200, requestMs = 1200, modeMs = 1500;
constexpr int stayRule = 1, extraReach = 10;
constexpr int betweenHlctMs = 100;
// The PK mode for each PeopleRule.
constexpr std::array<int, 6> modes{Char::PK_NONE, Char::PK_NONE,   Char::PK_TYPE_3,
                                   Char::PK_NONE, Char::PK_TYPE_3, Char::PK_TYPE_1};

struct State {
  enum { endsWithCharacter };
  // Weak, so that noting a target doesn't keep a character alive that has gone; IsInPkFight()
  // checks for null.
  Weak<Char> target;
  std::int64_t targetUntil = 0;
  RetryLimit modes, hunts;  // requests for a PK mode, and for declared hunts
  std::int64_t hlctAt = 0;
  std::optional<int> pointsBefore;  // PK points before the last hlct item, until it takes effect
  RetryLimit hlctTries;
  bool hasSetMode = false;  // true: switch back to peace when fights with players are switched off
};

const Preferences& settings() { return ClientSettings::getPreferences(); }

bool isOn() { return settings().AutoPkDanhSach && settings().PkTargetMode != 0; }
// While Auto PK is off this is Nobody, whatever is saved. So isAllowed() refuses everybody, and
// the mode to keep is PK_NONE.
int rule() { return isOn() ? settings().PkPeopleRule : int(Nobody); }

bool isHostile(const Char& own, const Char& other) {
  return other.pkType == Char::PK_TYPE_3 || other.huntCharId == own.charId || own.huntCharId == other.charId;
}

// ---- Choosing opponents
bool isAttackable(const Ref<Char>& own, const Ref<Char>& other) {
  if (!other || own == other || Auto::IsCharDead(*other) || other->state == Char::STATE_REMOVED || other->isInvisible ||
      other->isClone)
    return false;
  // Only PK_CLOSED needs the target test already here. In other modes, a player who can't be
  // targeted yet is accepted, because PrepareAttack() may still change that with a hunt or a new
  // mode.
  const bool isClosed = own->pkType == Char::PK_CLOSED || other->pkType == Char::PK_CLOSED;
  return !isClosed || Char::isTargetable(other);
}

bool isAllowed(const Char& own, const Char& other) {
  switch (rule()) {
    case Nobody: return false;
    case OnlyHostile: return isHostile(own, other);
    case Willing: return isHostile(own, other) || other.pkType == Char::PK_TYPE_1;
    // Declared and both Everybody rules. PrepareAttack() gets the hunt or the mode that they need.
    default: return true;
  }
}

// ---- The PK mode
bool isModeSetByServer(const Char& own) { return own.pkType == Char::PK_CLOSED || own.pkType >= Char::FACTION_4; }

void askForMode(int mode, int pauseMs) {
  auto& s = tab<State>();
  if (s.modes.next(pauseMs, mode) != RetryLimit::Ask) return;
  // Set with the request and not with the reply, so that keepMode() also switches back if fights
  // are switched off in between.
  s.hasSetMode = true;
  Service::GetCurrent()->setPkMode(mode);
}

// Sets the PK mode that the rule needs. Also switches back to peace when nobody is to be attacked any more.
AutoStep::Result keepMode() {
  const auto own = Char::ownChar();
  auto& s = tab<State>();
  // With Auto PK off and no mode requested from here, a mode that the player has chosen by hand
  // stays as it is.
  if (!settings().PkRulesConfigured || isModeSetByServer(*own) || (!isOn() && !s.hasSetMode)) return AutoStep::GoOn;
  const int mode = modes.at(std::size_t(rule()));
  // A hunt can still be open although the mode is already right. Then peace is requested again
  // until huntCharId is negative.
  const bool isHunting = own->huntCharId >= 0 && rule() == Nobody;
  // After Auto PK is switched off, the flag stays set until PK_NONE has arrived. Then it is
  // cleared, and keepMode() leaves later changes alone.
  if (own->pkType == mode && !isHunting) s.hasSetMode = isOn();
  else askForMode(mode, modeMs);
  return AutoStep::GoOn;
}

// ---- Reducing PK points. Uses the next item as soon as the last one has taken effect.
AutoStep::Result useHlct() {
  auto& s = tab<State>();
  const int points = Char::ownChar()->pkPoints;
  // Waits until the points have dropped or the time for a reply is over. If there were 12 points
  // before the item, 12 still waits and 11 goes on.
  const bool isWaiting = s.pointsBefore && points >= *s.pointsBefore && steadyMs() < s.hlctAt + reply_timeout::ms;
  if (!UsesHlct()) s.pointsBefore.reset();
  if (!UsesHlct() || isWaiting || steadyMs() < s.hlctAt + betweenHlctMs) return AutoStep::GoOn;
  s.pointsBefore.reset();
  ClientAutoFlow::OnItemUsed(hlct);
  const auto item = Char::findItemInBag(hlct);
  // The test for 0 points matters if the threshold is 0: without it, items would be used up with
  // nothing left to reduce.
  if (!item || points <= 0 || points < settings().HlctPkThreshold) return AutoStep::GoOn;
  if (s.hlctTries.next(betweenHlctMs, points) != RetryLimit::Ask) return AutoStep::GoOn;
  s.pointsBefore = points;
  s.hlctAt = steadyMs();
  Service::GetCurrent()->useItem(item->index);
  return AutoStep::GoOn;
}

const AutoStep steps[] = {{AutoStep::PkTarget, "PK mode", keepMode}, {AutoStep::ItemUse, "PK points", useHlct}};

}  // namespace

void AutoPkRules::NoteTarget(const Ref<Char>& other) {
  tab<State>().target = other;
  // The note only counts for 1200 ms, so it must be renewed while the attack goes on.
  tab<State>().targetUntil = steadyMs() + fightMs;
}

bool AutoPkRules::PrepareAttack(const Ref<Char>& other) {
  if (!AutoPkRules::CanAttack(other)) return false;
  const auto own = Char::ownChar();
  if (!settings().PkRulesConfigured || isModeSetByServer(*own)) return Char::isTargetable(other);
  // A hunt on somebody else doesn't count. Once the hunt on this player is open, only the target
  // test at the end remains, because the mode for Declared is PK_NONE.
  if (rule() == Declared && own->huntCharId != other->charId) {
    const bool isDue = tab<State>().hunts.next(requestMs, other->charId) == RetryLimit::Ask;
    if (isDue) Service::GetCurrent()->requestBerserker(other->charId);
    return false;
  }
  const int mode = modes.at(std::size_t(rule()));
  if (mode != Char::PK_NONE && own->pkType != mode) {
    askForMode(mode, requestMs);
    return false;
  }
  return Char::isTargetable(other);
}

bool AutoPkRules::WantsClone() { return settings().PkSummonClone && IsInPkFight(); }

bool AutoPkRules::CanAttack(const Ref<Char>& other) {
  const auto own = Char::ownChar();
  // isAttackable() must come first: it rejects null, and the other tests read the name. Accounts
  // of this window and names in noPkNames are refused under every rule.
  if (!isAttackable(own, other) || tabOf(other->name) >= 0 ||
      AdvancedAuto::ListContainsName(settings().noPkNames, other->name))
    return false;
  const auto& names = settings().pkNames;
  const bool isListed = AdvancedAuto::ListContainsName(names, other->name);
  // Without configured rules, an empty list allows everybody who can be targeted. With them, the
  // list only matters if PkOnlyListed is set.
  if (!settings().PkRulesConfigured) return (names.isEmpty() || isListed) && Char::isTargetable(other);
  if (Char::isOnPeacefulMap() || Char::isInParty(*other) || (settings().PkOnlyListed && !isListed)) return false;
  if (StaysPut() && !IsInReach(own->getX(), own->getY(), *other)) return false;
  return isAllowed(*own, *other);
}

namespace AutoPkRules {
bool IsInPkFight() {
  const auto own = Char::ownChar();
  if (own->hp <= 0 || !isOn() || (settings().PkRulesConfigured && rule() == Nobody)) return false;
  if (own->pkType != Char::PK_NONE || own->huntCharId >= 0) return true;
  const auto target = tab<State>().target.get();
  return target && !Auto::IsCharDead(*target) && steadyMs() < tab<State>().targetUntil;
}

bool UsesHlct() { return settings().AutoHlct; }

bool IsInReach(int x, int y, const Char& other) {
  const auto own = Char::ownChar();
  // Each axis is compared on its own, so the reach is a rectangle. With a skill range of 60, a
  // distance of 70 is still in reach and 71 isn't.
  return std::abs(x - other.getX()) <= own->skillRangeX() + extraReach &&
         std::abs(y - other.getY()) <= own->skillRangeY() + extraReach;
}

bool StaysPut() { return settings().PkRulesConfigured && settings().PkMoveRule == stayRule; }
}  // namespace AutoPkRules
