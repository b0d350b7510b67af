#include "game/fight/skill_use.h"

#include <algorithm>
#include <cstdlib>

#include "app/GameCanvas.h"
#include "app/Key.h"
#include "app/questions.h"
#include "auto/steps/AutoMobAvoid.h"
#include "game/fight/attack_rules.h"
#include "game/fight/auto_rules.h"
#include "game/fight/revival.h"
#include "game/fight/skill_slots.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/screen/GameScr.h"
#include "game/screen/key_sequence.h"
#include "map/TileMap.h"
#include "map/tiles.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InfoDlg.h"
#include "world/Mob.h"
#include "world/Npc.h"
#include "world/ServerEffect.h"
#include "world/Skill.h"
#include "world/SkillPaint.h"
#include "world/SkillTemplate.h"
#include "world/kinds.h"

namespace {
constexpr int reviveAnimation = 49, dismountEffect = 60;

struct State {
  SKILL_USE_STATE(TAB_FIELD)
  bool hasCycled = false;  // the next-skill key goes on from its own slot
};

// The skill of the slot that the next-skill key has come to.
void useNextSlot(const Value&) {
  if (auto skill = GameScr::getOnscreenSkill(GameScr::getSelectedSkillSlot()))
    GameScr::useSkill(skill, false, true, false);
}
void giveCandy(const Value&) {
  if (auto mob = Char::ownChar()->mobFocus.get()) Service::GetCurrent()->giveCandy(mob->templateId);
}
void offerCandy(const std::string& caption) { GameCanvas::showMenu({make<Command>(caption, giveCandy)}); }

void reviveFocused(Char& own) {
  const auto player = own.charFocus.get();
  if (!player->isDead()) return;
  Service::GetCurrent()->useSkillOnChar(player->charId);
  const bool isOnGround = TileMap::hasTileBits(own.x, own.y, TileMap::TILE_GROUND);
  own.castSkill(SkillPaint::find(reviveAnimation), isOnGround ? 0 : 1);
}

bool canAct(const Char& own) {
  return own.hp > 0 && !own.isDead() && !InfoDlg::isWaiting() && !Char::isMapLoading() && !GameScr::isAutoBusy();
}

bool isFighting(const Char& own) {
  const auto player = own.charFocus.get();
  const bool isAtPeace = own.pkType == Char::PK_NONE && own.duelCharId < 0 && own.huntCharId < 0;
  return !isAtPeace || (player && (player->huntCharId == own.charId || player->pkType == Char::PK_TYPE_3));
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
  const bool isB = c.isOnMountB(), isFramed = c.hasMountPartInfo();
  if ((!isB && !isFramed) || c.isMountResting) return;
  if (isB) c.isRidingB = false;
  if (isFramed) c.isRidingFramed = false;
  c.isMountResting = true;
  ServerEffect::addOnChar(dismountEffect, self(&c), 1);
}

void useSkill(const Ref<Skill>& skill, bool isAuto, bool sendSelection, bool dropFocus) {
  const auto own = Char::ownChar();
  if (!skill || !skill->template_) return;
  const auto& t = *skill->template_;
  if (t.type == SkillTemplate::ATTACK) own->lastSkill = skill;
  if (const auto player = own->charFocus.get(); player && t.type == SkillTemplate::REVIVE) {
    if (player->isInvisible) return;
    reviveFocused(*own);
  }
  if (sendSelection) Service::GetCurrent()->selectSkill(t.id);
  if (!isAuto && t.type != SkillTemplate::ON_ONESELF) closeAllPanels();
  own->selectedSkill = skill;
  if (dropFocus) {
    own->clearNpcFocus();
    own->itemFocus = nullptr;
    const bool needsTarget = t.type != SkillTemplate::ON_ONESELF && t.type != SkillTemplate::REVIVE;
    if (needsTarget && !own->mobFocus && !Char::isTargetable(own->charFocus.get())) return;
  }
  if (!own->npcFocus && t.type != SkillTemplate::REVIVE) attackWithCurrentSkill(isAuto);
}

void attackWithCurrentSkill(bool isAuto) {
  const auto own = Char::ownChar();
  if (!isAuto) {
    if (AutoMobAvoid::MustKeepAway()) return;
    if (auto mob = own->mobFocus.get(); mob && !AutoMobAvoid::IsSafeTarget(mob)) own->mobFocus = nullptr;
  }
  if (isAutoBusy() || own->state == Char::STATE_DEAD || !canAttackFocus()) return;
  if (isCandyTarget()) return offerCandy(mResources::storeCandy);
  if (auto mob = own->mobFocus.get();
      mob && mob->templateId == MobId::candyEater && TileMap::getMapId() == MapId::candy)
    return offerCandy(mResources::giveCandyCaption);
  const auto& t = *own->selectedSkill->template_;
  own->castSkill(SkillPaint::find(t.id), 0);
  own->skillKeyHeld = isAuto;
  stopRiding(*own);
  if (!isAuto && t.type == SkillTemplate::ATTACK) own->lastSkill = own->selectedSkill;
}

bool isCandyTarget() {
  const auto own = Char::ownChar();
  const auto mob = own->mobFocus.get();
  if (!mob) return false;
  if (mob->templateId == 142) return own->pkType == Char::FACTION_4;
  return mob->templateId == 143 && (own->pkType == Char::FACTION_5 || own->pkType == Char::FACTION_6);
}

void useSkillSlot(int slot) {
  const auto own = Char::ownChar();
  const auto skill = getOnscreenSkill(slot);
  const auto player = own->charFocus.get();
  const bool fights = isFighting(*own);
  if (!fights && !player && !own->npcFocus) {
    setSelectedSkillSlot(slot);
    return useSkill(skill, false, true, false);
  }
  if (!canAct(*own)) return;
  if (fights) {
    setSelectedSkillSlot(slot);
    return useSkill(skill, false, true, true);
  }
  setSkillKeyUsed(false);
  if (own->npcFocus) return approachNpc();
  if (player->charId < 0 || player->isInvisible) return;
  if (skill && skill->template_->type == SkillTemplate::REVIVE && player->isDead()) {
    setSelectedSkillSlot(slot);
    own->selectedSkill = skill;  // so that the menu offers it
    Service::GetCurrent()->selectSkill(skill->template_->id);
  }
  approachPlayer(*player);
}

void useKeySkill(int slot) {
  setSkillKeyUsed(true);
  if (const auto skill = getKeySkills()[slot]) useSkill(skill, true, true, false);
}

void cycleSkillSlot() {
  if (isOwnCharDown()) return;
  const auto& slots = getOnscreenSkills();
  if (std::ranges::count_if(slots, [](auto& s) { return bool(s); }) < 2) return;
  int slot = getSelectedSkillSlot();
  if (!std::exchange(tab<State>().hasCycled, true) || slot == -1) {
    const auto current = std::ranges::find(slots, Char::ownChar()->selectedSkill);
    if (current != slots.end()) slot = int(current - slots.begin());
  }
  slot++;
  setSelectedSkillSlot(getOnscreenSkill(slot) ? slot : 0);
  instance()->center = make<Command>("", useNextSlot);
}

void jump(int speedX) {
  const auto own = Char::ownChar();
  own->vy = own->canAirJump ? -10 : -8;
  own->vx = speedX;
  own->state = Char::STATE_JUMP;
  own->stateTick = own->stateArgA = 0;  // it may jump once more in the air
}

void stepToFocus() {
  const auto own = Char::ownChar();
  const auto go = [](const auto& target) { Char::stepTo(target->getX(), target->getY()); };
  if (auto player = own->charFocus.get()) go(player);
  else if (auto mob = own->mobFocus.get()) go(mob);
  else if (auto npc = own->npcFocus.get()) go(npc);
}

void updateDirectionCodeKeys() {
  auto& held = GameCanvas::heldKeys();
  if (held[Key::A] || held[23]) pushKeySequence(0);
  else if (held[Key::W] || held[24]) pushKeySequence(1);
  else if (held[Key::D] || held[22]) pushKeySequence(2);
  else return;
  GameCanvas::clearKeyHold();
}
}  // namespace GameScr
