/*
 * Decides what a press of a skill key or skill slot does: attack, cast a support skill, offer
 * candy, or approach an NPC or player. Attack skills go through attackWith(), which selects them,
 * to attackWithCurrentSkill(), which starts the cast. Support skills go to castSupportSkill() and
 * leave the selection alone. The tab remembers the last press in a fight and the slot of the last
 * support skill, so that later presses can be judged by them.
 */
#include "game/fight/skill_use.h"

#include <algorithm>
#include <cstdlib>

#include "game/fight/CastWithoutSelecting.h"
#include "game/fight/attack_rules.h"
#include "game/fight/focus.h"
#include "game/fight/own_attack.h"
#include "game/fight/skill_slots.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "social/chat_line.h"
#include "tiles/TileMap.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Npc.h"
#include "world/characters/own_action.h"
#include "world/effects/ServerEffect.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/vetoes.h"

namespace {
constexpr int dismountEffect = 60;

struct State {
  // Starts one pause in the past, so that the first press isn't taken for a repeated one.
  SKILL_USE_STATE(TAB_FIELD)
  std::int64_t pressedAt = -GameCanvas::pauseMs;  // when the attack key was last pressed in a fight or right after it
  // Slot of the support skill that the next-skill key has cast last. The key continues after this slot, or after the
  // selected skill if this is -1.
  int castSlot = -1;
};

void giveCandy(const Value&) {
  // The focus may have changed or gone while the menu was open, so it is read again here.
  if (auto mob = Char::ownChar()->mobFocus.get()) Service::GetCurrent()->giveCandy(mob->templateId);
}
void offerCandy(const std::string& caption) { GameCanvas::showMenu({make<Command>(caption, giveCandy)}); }

bool isReadyToAct(const Char& own) {
  return own.hp > 0 && GameScr::canAct() && !InfoDlg::isWaiting() && !isForbidden(Act::UseSkill);
}

// A character at peace may still fight a focused player who hunts it or whose pkType is PK_TYPE_3.
// Ids below 0 mean that there is no duel or hunt.
bool canFightPlayers(const Char& own) {
  const auto player = own.charFocus.get();
  const bool isAtPeace = own.pkType == Char::PK_NONE && own.duelCharId < 0 && own.huntCharId < 0;
  return !isAtPeace || (player && (player->huntCharId == own.charId || player->pkType == Char::PK_TYPE_3));
}

void selectOwnSkill(Char& own, const Ref<Skill>& skill) {
  if (skill->template_->type == SkillTemplate::ATTACK) own.lastSkill = skill;
  own.selectedSkill = skill;
  // The next-skill key now continues after the selected skill, no longer after a support skill
  // cast earlier.
  tab<State>().castSlot = -1;
  Service::GetCurrent()->selectSkill(skill->template_->id);
}

void attackWith(const Ref<Skill>& skill, bool isKeySkill, bool dropFocus) {
  const auto own = Char::ownChar();
  selectOwnSkill(*own, skill);
  if (!isKeySkill) GameScr::closeAllPanels();
  if (dropFocus) {
    GameScr::clearNpcFocus();
    own->itemFocus = nullptr;
    // The skill stays selected even if there is nothing to attack.
    if (!own->mobFocus && !Char::isTargetable(own->charFocus.get())) return;
  }
  if (!own->npcFocus) GameScr::attackWithCurrentSkill(isKeySkill);
}
}  // namespace

namespace GameScr {
SKILL_USE_STATE(TAB_DEFINE)

void stopRiding(Char& c) {
  if (c.isRidingA) {
    c.isRidingA = false;
    c.standSince = mSystem::currentTimeMillis();
    ServerEffect::addOnChar(dismountEffect, self(&c), 1);
  }
  // Both are read before the flags below change. isMountResting then keeps later calls from
  // showing the effect again while it is set.
  const bool isB = c.isOnMountB(), isFramed = c.hasMountPartInfo();
  if ((!isB && !isFramed) || c.isMountResting) return;
  if (isB) c.isRidingB = false;
  if (isFramed) c.isRidingFramed = false;
  c.isMountResting = true;
  ServerEffect::addOnChar(dismountEffect, self(&c), 1);
}

void castSupportSkill(const Ref<Skill>& skill) {
  const auto own = Char::ownChar();
  if (!isReadyToAct(*own) || own->hasEffect(EffectType::asleep) || own->isRooted || skill->isCooldown()) return;
  if (skill->template_->type != SkillTemplate::REVIVE) {
    if (!checkSkill(skill)) return;
    CastWithoutSelecting(skill);
  } else {
    const auto player = own->charFocus.get();
    if (!player || player->isInvisible || !player->isDead() || !checkSkill(skill)) return;
    // A distance of exactly dx or dy is still in reach.
    if (std::abs(player->getX() - own->getX()) > skill->dx || std::abs(player->getY() - own->getY()) > skill->dy)
      return InfoMe::showSystemMessage(mResources::tooFarToRevive);
    CastWithoutSelecting(skill, player);
  }
  // Reached only after a cast; the early returns above leave the character on its mount.
  stopRiding(*own);
}

void attackWithCurrentSkill(bool isKeySkill) {
  const auto own = Char::ownChar();
  // A skill used with its own key skips these two vetoes and keeps the monster in focus, but the
  // veto on UseSkill below applies to it too.
  if (!isKeySkill) {
    if (isForbidden(Act::Attack)) return;
    if (own->mobFocus && isForbidden(Act::AttackMob)) own->mobFocus = nullptr;
  }
  if (isForbidden(Act::UseSkill) || own->state == Char::STATE_DEAD || !canAttackFocus()) return;
  if (isCandyTarget()) return offerCandy(mResources::storeCandy);
  if (auto mob = own->mobFocus.get();
      mob && mob->templateId == MobId::candyEater && TileMap::getMapId() == MapId::candy)
    return offerCandy(mResources::giveCandyCaption);
  castSelectedSkill(isKeySkill);
  stopRiding(*own);
  if (!isKeySkill && own->selectedSkill->template_->type == SkillTemplate::ATTACK) own->lastSkill = own->selectedSkill;
}

// Each of the two monsters counts only for certain factions. For everyone else the result is
// false, and attackWithCurrentSkill() goes on to its other checks and the cast.
bool isCandyTarget() {
  const auto own = Char::ownChar();
  const auto mob = own->mobFocus.get();
  if (!mob) return false;
  if (mob->templateId == 142) return own->pkType == Char::FACTION_4;
  return mob->templateId == 143 && (own->pkType == Char::FACTION_5 || own->pkType == Char::FACTION_6);
}

bool isRepeatedAttackKey() {
  const auto own = Char::ownChar();
  auto& last = tab<State>().pressedAt;
  const bool isDown = isOwnCharDown();
  const bool isFight = !isDown && (own->mobFocus || Char::isTargetable(own->charFocus.get()));
  // When a target is gone, the player often still hammers the key. Such presses must not start a
  // talk with an NPC or approach a player. Each swallowed press restarts the pause, so the key
  // works again only after it has been left alone for the length of the pause.
  const bool isRepeated = !isFight && (isDown || own->npcFocus || own->charFocus) && !GameCanvas::isPauseOver(last);
  if (isFight || isRepeated) last = steadyMs();
  return isRepeated || (!isFight && isSpaceInTypedText());
}

void useSkillSlot(int slot) {
  const auto own = Char::ownChar();
  const auto skill = getOnscreenSkill(slot);
  const auto player = own->charFocus.get();
  // Support skills are cast before the test for repeated presses, so hammering the attack key
  // doesn't block them.
  const bool mayFight = canFightPlayers(*own);
  if (skill && !isAttackSkill(*skill)) return castSupportSkill(skill);
  if (isRepeatedAttackKey()) return;
  // This is the usual case of hunting monsters: the character is at peace and has no player or NPC
  // in focus.
  if (!mayFight && !player && !own->npcFocus) {
    if (skill) attackWith(skill, false, false);
    return;
  }
  if (!isReadyToAct(*own)) return;
  if (mayFight) {
    if (skill) attackWith(skill, false, true);
    // In a fight an NPC or item in focus must not get in the way, so attackWith() drops both.
    return;
  }
  if (own->npcFocus) return approachNpc();
  // The player can't be null here: without a player or NPC in focus, the function has returned
  // above. An empty slot gets here too, since approaching needs no skill.
  if (player->charId >= 0 && !player->isInvisible) approachPlayer(*player);
}

// The slot must be a valid index, 0 to 2; it isn't checked.
void useKeySkill(int slot) {
  const auto skill = getKeySkills()[slot];
  if (!skill) return;
  if (!isAttackSkill(*skill)) return castSupportSkill(skill);
  // The flag covers just this call. attackWith() may return early, and the flag is still cleared
  // afterwards.
  setSkillKeyUsed(true);
  attackWith(skill, true, false);
  setSkillKeyUsed(false);
}

void cycleSkillSlot() {
  if (isOwnCharDown()) return;
  const auto& slots = getOnscreenSkills();
  if (std::ranges::count_if(slots, [](auto& s) { return bool(s); }) < 2) return;
  const auto own = Char::ownChar();
  auto& castSlot = tab<State>().castSlot;
  // If the selected skill isn't on the bar, last is the number of slots, 5. There is no slot 6, so
  // the search starts again at slot 0. The same happens after the last filled slot: with slots 0
  // to 2 filled, 2 is followed by 0.
  const int last = castSlot >= 0 ? castSlot : int(std::ranges::find(slots, own->selectedSkill) - slots.begin());
  const int next = getOnscreenSkill(last + 1) ? last + 1 : 0;
  const auto skill = slots[next];
  if (!skill) return;
  if (isAttackSkill(*skill)) return selectOwnSkill(*own, skill);
  // Set before the cast, so that the next press moves on even if this skill is still in its
  // cooldown.
  castSlot = next;
  castSupportSkill(skill);
}

}  // namespace GameScr
