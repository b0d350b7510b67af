#include "auto/glory/glory_fight.h"

#include <cstdlib>
#include <tuple>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/steps/AutoFiveSkills.h"
#include "game/fight/auto_rules.h"
#include "game/fight/loot_walk.h"
#include "game/screen/GameScr.h"
#include "requests/Service.h"
#include "world/Char.h"
#include "world/Mob.h"
#include "world/Skill.h"

namespace {
constexpr int levelRange = 10, sweep = 100;
constexpr int elite = 1, chief = 2, beast = 3;

bool isReady(const Char& own) {
  return AutoFiveSkills::SelectNext() && own.selectedSkill && own.selectedSkill->template_ &&
         !own.selectedSkill->isCooldown();
}
bool hasMana(const Char& own) { return own.mp >= own.selectedSkill->manaUse; }

Ref<Mob> chooseMob(const Char& own, int rank) {
  Ref<Mob> best;
  std::pair<bool, int> bestPlace;
  for (auto& mob : GameScr::getMobs()) {
    if (!mob || mob->currentHp < 1 || mob->status <= Mob::DYING || mob->isBoss) continue;
    if (mob->eliteKind != 0 && mob->eliteKind != rank) continue;
    if (std::abs(mob->level - own.level) > levelRange) continue;
    const std::pair place{mob->eliteKind == 0 && rank != 0, std::abs(mob->getX() - own.getX())};
    if (best && place >= bestPlace) continue;
    best = mob;
    bestPlace = place;
  }
  return best;
}

void fight(const Ref<Char>& player) {
  const auto own = Char::ownChar();
  own->mobFocus = nullptr;
  own->charFocus = player;
  const bool isInReach = std::abs(own->getX() - player->getX()) <= own->skillRangeX() &&
                         std::abs(own->getY() - player->getY()) <= own->skillRangeY();
  if (!isInReach) Char::stepTo(player->getX(), player->getY());
  else if (hasMana(*own)) Auto::Cast({}, MyVector<Char>({player}));
}

bool isOpponent(const Char& own, const Char& other) {
  return other.charId == own.duelCharId || other.charId == own.huntCharId;
}

bool isPrey(const Char& own, const Ref<Char>& other, const std::set<int>& spared) {
  const auto& wanted = ClientSettings::getPreferences();
  if (!other || other->charId == own.charId || Auto::IsCharDead(*other) || other->state == Char::STATE_REMOVED ||
      other->isInvisible || other->isClone || other->pkType == Char::PK_CLOSED || Char::isInParty(*other))
    return false;
  if (std::abs(other->level - own.level) > levelRange || spared.contains(other->charId)) return false;
  if (AdvancedAuto::ListContainsName(wanted.noPkNames, other->name)) return false;
  const bool onlyListed = wanted.PkOnlyListed || (!wanted.PkRulesConfigured && !wanted.pkNames.isEmpty());
  if (onlyListed && !AdvancedAuto::ListContainsName(wanted.pkNames, other->name)) return false;
  const bool hasOpponent = own.duelCharId > 0 || own.huntCharId > 0;
  return !hasOpponent || isOpponent(own, *other);
}
}  // namespace

namespace glory {
void killMobs(int rankKind, bool onlyOrdinary) {
  if (GameScr::isHutPickActive()) return;
  const auto own = Char::ownChar();
  const auto target = chooseMob(*own, onlyOrdinary ? 0 : rankKind == 0 ? elite : rankKind == 1 ? chief : 0);
  if (!target || !isReady(*own)) return;
  own->charFocus = nullptr;
  own->mobFocus = target;
  if (const auto mode = Handle::GetCurrentAuto()) mode->ApproachTarget(target);
  if (ClientAutoFlow::IsBusy() || !hasMana(*own)) return;
  MyVector<Mob> mobs({target});
  for (auto& mob : GameScr::getMobs())
    if (mobs.size() < own->selectedSkill->maxTargets && mob && !(mob == target) && mob->currentHp > 0 &&
        mob->status > Mob::DYING && !mob->isBoss && mob->eliteKind != beast &&
        std::abs(mob->getX() - target->getX()) <= sweep && std::abs(mob->getY() - target->getY()) <= sweep)
      mobs.addElement(mob);
  Auto::Cast(mobs, {});
}

void duel() {
  const auto own = Char::ownChar();
  for (auto& other : GameScr::getCharsInMap()) {
    if (!other || other->hp <= 0 || other->charId == own->charId || !Char::isTargetable(other)) continue;
    if (isReady(*own)) fight(other);
    return;
  }
}

void huntPlayers(const std::set<int>& spared) {
  const auto own = Char::ownChar();
  const int limit = ClientSettings::getPreferences().PkPointLimit;
  if (Char::isOnPeacefulMap() || !AutoFiveSkills::SelectNext() || own->pkType == Char::PK_CLOSED ||
      (limit > 0 && own->pkPoints >= limit))
    return;
  Ref<Char> prey;
  const auto distance = [&](const Char& c) { return std::abs(c.getX() - own->getX()); };
  for (auto& other : GameScr::getCharsInMap())
    if (isPrey(*own, other, spared) && (!prey || distance(*other) < distance(*prey))) prey = other;
  if (!prey) return;
  if (!isOpponent(*own, *prey)) Service::GetCurrent()->sendGloryTarget(prey->charId);
  else if (isReady(*own) && Char::isTargetable(prey)) fight(prey);
}
}  // namespace glory
