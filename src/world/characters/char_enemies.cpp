// Decides which characters the own character of the current account may attack.
#include <algorithm>
#include <array>

#include "tiles/TileMap.h"
#include "world/Party.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/people.h"

namespace {
bool isFaction(const Char& c) { return c.pkType >= Char::FACTION_4 && c.pkType <= Char::FACTION_7; }

// True if the two characters may fight each other: because of their factions, open PK modes or a duel, or because one
// of them hunts the other.
bool isEnemy(const Char& me, const Char& c) {
  if (me.duelCharId >= 0 && me.duelCharId == c.charId) return true;
  if (Char::isOnPeacefulMap()) return false;
  if (me.huntCharId >= 0 && me.huntCharId == c.charId) return true;
  if (c.huntCharId >= 0 && c.huntCharId == me.charId) return true;
  if (Char::isInParty(c)) return false;
  if (isFaction(me) && isFaction(c) && me.pkType != c.pkType) return true;
  if (me.pkType == Char::PK_TYPE_3 || c.pkType == Char::PK_TYPE_3) return true;
  return me.pkType == Char::PK_TYPE_1 && c.pkType == Char::PK_TYPE_1;
}

}  // namespace

bool Char::isTargetable(const Ref<Char>& target) {
  auto me = ownChar();
  auto& skill = me->selectedSkill;
  if (!target || target->isClone || !skill || !skill->template_) return false;
  const int type = skill->template_->type;
  // Skills of these types don't attack characters. Reviving has a request of its own.
  if (type >= SkillTemplate::ON_ONESELF && type <= SkillTemplate::REVIVE) return false;
  if (target->isDead()) return false;
  if (me->pkType != PK_CLOSED) return target->pkType != PK_CLOSED && isEnemy(*me, *target);
  return target != me && target->pkType == PK_CLOSED && !target->isInvisible && !isInParty(*target) &&
         !isOnPeacefulMap();
}

bool Char::isInParty(const Char& other) {
  return std::ranges::any_of(GameScr::getPartyMembers(), [&](auto& p) { return p && p->charId == other.charId; });
}

bool Char::isOnPeacefulMap() {
  static constexpr std::array maps{1, 10, 17, 22, 27, 32, 38, 43, 48, 72};
  return std::ranges::count(maps, TileMap::getMapId()) > 0;
}
