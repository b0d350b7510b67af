/*
 * Picks targets for fame tasks and attacks them, one step per call. For monsters, killMobs turns
 * the kind of task into a rank, and strikeMobs chooses a target, focuses it and hits the group
 * around it. For players, duel and huntPlayers look for somebody and pass him to strike, which
 * needs a ready skill before fight walks or casts. huntPlayers challenges a stranger first and
 * strikes once the character's duel or hunt id names him. The time of the next challenge is kept
 * for each tab.
 */
#include "auto/glory/glory_fight.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/own_accounts.h"
#include "auto/steps/AutoFiveSkills.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "world/Skill.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int levelRange = 10, sweepRange = 100;
constexpr int challengeMs = 1000;

struct State {
  std::int64_t nextChallenge = 0;
};

// Selects the skill to attack with. False: none is ready.
bool selectReadySkill(const Char& own) {
  // SelectNext has to run first: the checks behind it look at the skill that is selected
  // afterwards.
  return AutoFiveSkills::SelectNext() && own.selectedSkill && own.selectedSkill->template_ &&
         !own.selectedSkill->isCooldown();
}

bool isOfSuitableLevel(const Char& own, const Mob& mob) {
  return !mob.isBoss && std::abs(mob.level - own.level) <= levelRange;
}

// Ordinary monsters qualify for any rank, but come second when a rank is wanted, because false
// sorts before true. Example: with a rank wanted and the character at x 100, a monster of that
// rank at x 400 has the key {false, 300} and beats an ordinary one at x 110 with {true, 10}.
Ref<Mob> chooseMob(const Char& own, int rank) {
  Ref<Mob> best;
  std::pair<bool, int> bestKey;
  for (auto& mob : GameScr::getMobs()) {
    if (!mob || !mob->isAlive() || !isOfSuitableLevel(own, *mob)) continue;
    if ((mob->rank != 0 && mob->rank != rank) || Auto::IsIgnoredTarget(mob)) continue;
    const std::pair sortKey{mob->rank == 0 && rank != 0, std::abs(mob->getX() - own.getX())};
    // bestKey starts as {false, 0}, which no key can undercut, so the first candidate must be
    // taken without comparing. On a tie the earlier monster stays.
    if (best && sortKey >= bestKey) continue;
    best = mob;
    bestKey = sortKey;
  }
  return best;
}

void strikeMobs(Char& own, int rank) {
  const auto target = chooseMob(own, rank);
  if (!target || !selectReadySkill(own)) return;
  own.charFocus = nullptr;
  own.mobFocus = target;
  if (const auto mode = Handle::GetCurrentAuto()) mode->FocusMob(target);
  // The focus is already set here, so a busy flow or missing mana holds back the cast but not the
  // choice of target.
  if (ClientAutoFlow::IsBusy() || !Auto::HasMana(own)) return;
  // The target comes first and counts towards maxTargets: with 3, at most two others join. Their
  // distance is measured from the target, not from the character.
  MyVector<Mob> mobs({target});
  for (auto& mob : GameScr::getMobs())
    if (mobs.size() < own.selectedSkill->maxTargets && mob && !(mob == target) && mob->isAlive() && !mob->isBoss &&
        mob->rank != MobRank::beast && std::abs(mob->getX() - target->getX()) <= sweepRange &&
        std::abs(mob->getY() - target->getY()) <= sweepRange)
      mobs.addElement(mob);
  Auto::Cast(mobs, {});
}

// Needs a player that isn't null and a skill that is already selected. One call either walks or
// casts, so the cast follows in a later tick.
void fight(const Ref<Char>& player) {
  const auto own = Char::ownChar();
  own->mobFocus = nullptr;
  own->charFocus = player;
  const bool isInReach = std::abs(own->getX() - player->getX()) <= own->skillRangeX() &&
                         std::abs(own->getY() - player->getY()) <= own->skillRangeY();
  if (!isInReach) Char::stepTo(player->getX(), player->getY());
  else if (Auto::HasMana(*own)) Auto::Cast({}, MyVector<Char>({player}));
}

bool isOpponent(const Char& own, const Char& other) {
  return other.charId == own.duelCharId || other.charId == own.huntCharId;
}

void challenge(const Char& target) {
  // One time serves all targets of the tab, so changing the target doesn't allow an earlier
  // request.
  auto& next = tab<State>().nextChallenge;
  if (steadyMs() < next) return;
  next = steadyMs() + challengeMs;
  Service::GetCurrent()->sendGloryTarget(target.charId);
}

bool isAllowedTarget(const Char& own, const Ref<Char>& other, const std::set<int>& spared) {
  const auto& settings = ClientSettings::getPreferences();
  if (!other || other->charId == own.charId || Auto::IsCharDead(*other) || other->state == Char::STATE_REMOVED ||
      other->isInvisible || other->isClone || other->pkType == Char::PK_CLOSED || Char::isInParty(*other) ||
      tabOf(other->name) >= 0)
    return false;
  if (std::abs(other->level - own.level) > levelRange || spared.contains(other->charId)) return false;
  if (AdvancedAuto::ListContainsName(settings.noPkNames, other->name)) return false;
  // The list of names restricts the choice if PkOnlyListed is set, or if the rules were never
  // configured and the list has entries.
  const bool onlyListed = settings.PkOnlyListed || (!settings.PkRulesConfigured && !settings.pkNames.isEmpty());
  if (onlyListed && !AdvancedAuto::ListContainsName(settings.pkNames, other->name)) return false;
  // During a duel or hunt nobody but that opponent passes, which also keeps huntPlayers from
  // challenging others meanwhile.
  const bool hasOpponent = own.duelCharId > 0 || own.huntCharId > 0;
  return !hasOpponent || isOpponent(own, *other);
}
}  // namespace

namespace glory {
bool killMobs(int rankKind, bool onlyOrdinary) {
  const auto own = Char::ownChar();
  // Dead monsters count here too, so true doesn't mean that something was attacked.
  if (std::ranges::none_of(GameScr::getMobs(), [&](auto& mob) { return mob && isOfSuitableLevel(*own, *mob); }))
    return false;
  const int rank = rankKind == 0 ? MobRank::elite : rankKind == 1 ? MobRank::chief : MobRank::none;
  strikeMobs(*own, onlyOrdinary ? MobRank::none : rank);
  return true;
}

void strike(const Ref<Char>& player) {
  if (Char::isTargetable(player) && selectReadySkill(*Char::ownChar())) fight(player);
}

void duel() {
  const auto own = Char::ownChar();
  for (auto& other : GameScr::getCharsInMap()) {
    if (!other || other->hp <= 0 || other->charId == own->charId || !Char::isTargetable(other)) continue;
    // Ends the search even if strike does nothing, for example during a cooldown; the next player
    // isn't tried instead.
    return strike(other);
  }
}

void huntPlayers(const std::set<int>& spared) {
  const auto own = Char::ownChar();
  // A limit of 0 means no limit; with 10, the hunt pauses from 10 points on.
  const int limit = ClientSettings::getPreferences().PkPointLimit;
  if (Char::isOnPeacefulMap() || !AutoFiveSkills::SelectNext() || own->pkType == Char::PK_CLOSED ||
      (limit > 0 && own->pkPoints >= limit))
    return;
  Ref<Char> target;
  const auto distance = [&](const Char& c) { return std::abs(c.getX() - own->getX()); };
  for (auto& other : GameScr::getCharsInMap())
    if (isAllowedTarget(*own, other, spared) && (!target || distance(*other) < distance(*target))) target = other;
  if (!target) return;
  if (!isOpponent(*own, *target)) challenge(*target);
  else strike(target);
}
}  // namespace glory
