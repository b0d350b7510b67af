/*
 * Decides whether the current account's character may attack its selection now, and otherwise does
 * what brings it nearer to that. canAttackFocus() first refuses while the character can't act,
 * then handles one kind of target, in the order monster, NPC, player, item. Weapon, skill and MP
 * are checked before the distance, so a character that can't attack doesn't set off. A walk is
 * only started here, by storing a MovePoint in currentMove; a later call gives true once the
 * target is in range.
 */
#include "game/fight/attack_rules.h"

#include <algorithm>
#include <cstdlib>

#include "game/fight/skill_slots.h"
#include "game/fight/skill_use.h"
#include "game/people/player_menu.h"
#include "game/people/zone_list.h"
#include "panel/InfoDlg.h"
#include "platform/bilingual.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/Party.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/MovePoint.h"
#include "world/characters/Npc.h"
#include "world/characters/own_action.h"
#include "world/effects/SkillPaint.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/vetoes.h"

namespace {
constexpr int talkX = 60, talkY = 40;  // how near the character must be to talk, in pixels
constexpr int pickRange = 35, autoPickRange = 48;
constexpr int meleeGap = 12, mobHeightMargin = 10;
constexpr std::array highReachSkills{24, 40, 42};

struct Distance {
  int x = 0, y = 0;
};
template <class T>
Distance distanceTo(const Char& own, const T& target) {
  return {std::abs(own.getX() - target.getX()), std::abs(own.getY() - target.getY())};
}
template <class T>
void face(Char& own, const T& target) {
  // With equal x the character turns left, because only a target with a larger x counts as being
  // on the right.
  own.dir = own.getX() < target.getX() ? 1 : -1;
}

bool isLearned(const Ref<Skill>& skill) {
  // A skill whose maxPoint is 0 or less can't take points, so it counts as learned without them. A
  // null skill, or one without a template, isn't learned.
  return skill && skill->template_ && (skill->template_->maxPoint <= 0 || skill->point > 0);
}

// True if the monster fights for the character's faction.
bool isGuardOf(int pkType, const Mob& m) {
  switch (m.templateId) {
    case 97:
    case 98:
    case 200: return pkType == Char::FACTION_4;
    case 96:
    case 99:
    case 199: return pkType == Char::FACTION_5;
    case 198: return pkType == Char::FACTION_6;
    default: return false;
  }
}

// Turns the character to the target. True if it can hit the target from here; otherwise it starts to walk there.
// heightMargin: a class for close combat can't hit a target that is more than this many pixels below the character,
// except with one of the highReachSkills.
template <class T>
bool approachTarget(Char& own, const T& target, int heightMargin) {
  face(own, target);
  own.vx = 0;
  const auto d = distanceTo(own, target);
  const bool isInRange = d.x <= own.selectedSkill->dx && d.y <= own.selectedSkill->dy;
  const bool hasHighReach = std::ranges::count(highReachSkills, own.selectedSkill->template_->id) > 0;
  // y grows downwards. With a margin of 10 and a monster at y 200, a close combat class can hit
  // from y 190 or more; at y 189 it stands too high and has to walk.
  const bool isLevel = own.isChakraClass() || hasHighReach || own.getY() >= target.getY() - heightMargin;
  if (isInRange && isLevel) {
    GameCanvas::clearGameKeys();
    return true;
  }
  // Close combat classes stop in front of the target: if it is at x 300 with dir -1, they walk to
  // 288. Chakra classes head for x 300 itself.
  GameScr::walkTo(target.getX() + (own.isChakraClass() ? 0 : meleeGap * target.dir));
  return false;
}

// Walks to the selected item, player or NPC, even if the character was told to attack without moving.
void walkToSelected(int x) {
  GameScr::endFireHold();
  GameScr::walkTo(x);
}

bool checkWeapon(const Char& own) {
  // Without a selected skill this fails silently. The later steps read selectedSkill without a
  // test of their own, so this check must come before them.
  if (!own.selectedSkill) return false;
  if (!GameScr::hasWeapon(own))
    InfoMe::showSystemMessage(bilingual("Vũ khí không thích hợp.", "Not the right weapon."));
  return GameScr::hasWeapon(own);
}

bool canAttack(Char& own, const Mob& m) {
  if (!checkWeapon(own) || !m.isAlive()) return false;
  return GameScr::checkSkill(own.selectedSkill) && approachTarget(own, m, mobHeightMargin);
}

bool canAttack(Char& own, const Ref<Char>& c) {
  // A player who can't be attacked isn't refused but approached, which ends in the menu for that
  // player. The result is false then, so that no attack starts.
  if (Char::isTargetable(c))
    return checkWeapon(own) && GameScr::checkSkill(own.selectedSkill) && approachTarget(own, *c, 0);
  GameScr::approachPlayer(*c);
  return false;
}

void pickUp(Char& own, const ItemMap& item) {
  if (own.state != Char::STATE_STAND) return;
  face(own, item);
  const auto d = distanceTo(own, item);
  const bool isNear = d.x <= pickRange && d.y < pickRange;
  // During an automatic attack an item 40 pixels away is picked up from where the character
  // stands; otherwise the character walks until it is within 35.
  const bool isInAutoRange = GameScr::getAutoAttackState() > 0 && d.x <= autoPickRange && d.y <= autoPickRange;
  if (!isNear && !isInAutoRange) return walkToSelected(item.getX());
  GameCanvas::clearGameKeys();
  Service::GetCurrent()->pickItem(item.itemMapId);
}
}  // namespace

namespace GameScr {
// The size is tested first, because body may be too short to have a weapon slot at all.
bool hasWeapon(const Char& own) { return own.body.size() > ItemType::weapon && own.body[ItemType::weapon]; }

bool checkSkill(const Ref<Skill>& skill) {
  const auto own = Char::ownChar();
  // Missing MP gives a short message, while the other two reasons open a dialog. A null skill
  // skips this test and ends in the dialog for a missing skill.
  if (skill && own->mp < skill->manaUse) {
    InfoMe::showSystemMessage(mResources::notEnoughMp);
    return false;
  }
  const bool isReady = isLearned(skill) && hasWeapon(*own);
  if (!isReady) GameCanvas::startOKDlg(isLearned(skill) ? mResources::noWeapon : mResources::noSkillToAttack);
  return isReady;
}

bool canUseSkill(const Ref<Skill>& skill) {
  const auto own = Char::ownChar();
  // isLearned() must stay in front: it also rejects null, which manaUse couldn't be read from.
  return isLearned(skill) && own->mp >= skill->manaUse && hasWeapon(*own);
}

bool canAttackFocus() {
  const auto own = Char::ownChar();
  const auto mob = own->mobFocus.get();
  const auto player = own->charFocus.get();
  if (isHutPickActive() || InfoDlg::isWaiting() || !canAct() || own->hasEffect(EffectType::asleep) || own->isRooted)
    return false;
  if (mob && isGuardOf(own->pkType, *mob)) return false;
  // While skillPaint is set a cast is still running, and a second one must not start over it.
  if (own->skillPaint || (player && player->isInvisible)) return false;
  if (mob) return canAttack(*own, *mob);
  if (own->npcFocus) approachNpc();
  else if (player) return canAttack(*own, player);
  else if (auto item = own->itemFocus.get()) pickUp(*own, *item);
  return false;
}

void walkTo(int x) {
  const auto own = Char::ownChar();
  // The character's own y is kept, so the move is along its present level, whatever the height of
  // the target.
  own->currentMove = make<MovePoint>(x, own->getY());
  GameCanvas::clearGameKeys();
}

void approachPlayer(const Char& c) {
  const auto own = Char::ownChar();
  face(*own, c);
  const auto d = distanceTo(*own, c);
  // Someone with a negative charId gets no menu, however near: the character only walks there.
  if (d.x >= talkX || d.y >= talkY || c.charId < 0) return walkToSelected(c.getX());
  GameCanvas::clearKeyHold();
  if (TileMap::getMapType() == MapType::achievement && !c.isDead()) return;
  if (!isSkillKeyUsed()) openPlayerActionMenu();
}

void approachNpc() {
  const auto own = Char::ownChar();
  const auto npc = own->npcFocus.get();
  if (!npc) return;
  face(*own, *npc);
  npc->dir = -own->dir;
  const auto d = distanceTo(*own, *npc);
  if (d.x >= talkX || d.y >= talkY) return walkToSelected(npc->getX());
  GameCanvas::clearGameKeys();
  const int kind = npc->template_->npcTemplateId;
  // This is asked after the walk and the turn. If talking is forbidden, the character still goes
  // to the NPC, but no wait notice appears and nothing is requested.
  if (isForbidden(Act::TalkToNpc)) return;
  InfoDlg::showWait(mResources::pleaseWait);
  kind == NpcId::zoneKeeper ? requestZoneList() : Service::GetCurrent()->requestNpcMenu(kind);
}
}  // namespace GameScr
