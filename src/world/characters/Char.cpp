/*
 * Holds the parts of a character that aren't tied to its movement: access to each account's own
 * character, state kept per account, queries, and damage and revival. Static functions work on the
 * current account, whose character is created when it is first asked for. Much of the rest serves
 * own and other characters alike and branches on isOwn where they differ, for example in ranges,
 * HP and falling.
 */
#include "world/characters/Char.h"

#include "base/base.h"
#include "net/Message.h"
#include "platform/KavroUtil.h"
#include "platform/Res.h"
#include "platform/mFont.h"
#include "platform/mSystem.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "world/Effect.h"
#include "world/NClass.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/Task.h"
#include "world/characters/MovePoint.h"
#include "world/characters/Npc.h"
#include "world/characters/pending_damage.h"
#include "world/effects/Arrow.h"
#include "world/effects/DataSkillEff.h"
#include "world/effects/Domsang.h"
#include "world/effects/ServerEffect.h"
#include "world/effects/SkillPaint.h"
#include "world/effects/hit_effects.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/surroundings.h"
#include "world/typed_values.h"
#include "world/view.h"

namespace {
constexpr int reviveEffect = 20;

// One set per account, reached through tab<Flags>(), so the static getters and setters below give
// different results after a switch to another account.
struct Flags {
  bool mapChangeRequested = false;
  bool mapLoading = false;
  Ref<Clan> clan;
  int seasonScore = 0, seasonScoreAlt = 0;
  int reviveTargetId = 0;
  bool reviveTargetDied = false;
};

// Shows the effect of a boss's hit on its target. kind: template of the boss.
void showBossHit(Char& c, int kind) {
  switch (kind) {
    case 114: return ServerEffect::addAt(32, c.getX(), c.getY() - c.midOffset, 1);
    case 115: return ServerEffect::addAt(85, c.getX(), c.getY(), 1);
    case 139: GameScr::startCameraShake(); return ServerEffect::addOnChar(91, self(&c), 2);
    case 144: return ServerEffect::addOnChar(91, self(&c), 1);
    default: return;
  }
}
}  // namespace

Char::Char() {
  x = y = 24;
  mountFrames = {{3049, 3050}, {3051, 3051, 3052, 3052, 3053, 3053}, {3054}, {3055},
                 {3056},       {3049, 3049, 3049, 3050, 3050, 3050}};
}

mFont& Char::nameFont(int nameStyle) {
  switch (nameStyle) {
    case 1: return *mFont::style9;
    case 2: return *mFont::style3;
    case 3: return *mFont::style4;
    default: return *mFont::style10;
  }
}

// ---- The player's own character

Ref<Char> Char::ownCharOf(int tab) {
  // An invalid tab falls back to the first account here, while setOwnCharOf() does nothing if
  // there is no context for the tab. An empty slot is filled at once, so callers needn't check for
  // null.
  auto& slot = ClientManager::contextAt(ClientManager::isValidTab(tab) ? tab : 0)->ownChar;
  if (!slot) {
    slot = make<Char>();
    slot->isOwn = true;
    slot->cameraFollow = true;
    slot->createdAt = mSystem::currentTimeMillis();
  }
  return slot;
}

Ref<Char> Char::ownChar() { return ownCharOf(ClientManager::getCurrentTab()); }
// Unlike ownChar(), this doesn't create a character, so the result may be null.
Ref<Char> Char::peekOwnChar() { return ClientManager::currentContext().ownChar; }

void Char::setOwnCharOf(int tab, const Ref<Char>& c) {
  if (auto* context = ClientManager::contextAt(tab)) context->ownChar = c;
}

void Char::setOwnChar(const Ref<Char>& c) { setOwnCharOf(ClientManager::getCurrentTab(), c); }

void Char::resetForLogin() {
  // Emptying the slot is enough: the next call of ownChar() puts a new character there. References
  // held elsewhere still point to the old one.
  setOwnChar(nullptr);
  auto& context = ClientManager::currentContext();
  context.isLoggedIn = false;
  context.resetCharacterStates();
}

// ---- State of the current account

bool Char::isMapChangeRequested() { return tab<Flags>().mapChangeRequested; }
void Char::setMapChangeRequested(bool on) { tab<Flags>().mapChangeRequested = on; }
bool Char::isMapLoading() { return tab<Flags>().mapLoading; }
void Char::setMapLoading(bool on) { tab<Flags>().mapLoading = on; }
Ref<Clan> Char::getClan() { return tab<Flags>().clan; }
void Char::setClan(Ref<Clan> clan) { tab<Flags>().clan = std::move(clan); }
int Char::getSeasonScore() { return tab<Flags>().seasonScore; }
void Char::setSeasonScore(int score) { tab<Flags>().seasonScore = score; }
int Char::getSeasonScoreAlt() { return tab<Flags>().seasonScoreAlt; }
void Char::setSeasonScoreAlt(int score) { tab<Flags>().seasonScoreAlt = score; }
int Char::getReviveTargetId() { return tab<Flags>().reviveTargetId; }
void Char::setReviveTargetId(int charId) { tab<Flags>().reviveTargetId = charId; }
bool Char::getReviveTargetDied() { return tab<Flags>().reviveTargetDied; }
void Char::setReviveTargetDied(bool died) { tab<Flags>().reviveTargetDied = died; }

// ---- Queries

int Char::skillRangeX() const {
  if (!selectedSkill) return 0;
  // A typed range counts only for the own character and only if it is above 0; otherwise the
  // skill's own range applies.
  const int typed = isOwn ? TypedValues::getRangeX() : 0;
  return typed > 0 ? typed : selectedSkill->dx;
}

int Char::skillRangeY() const {
  if (!selectedSkill) return 0;
  const int typed = isOwn ? TypedValues::getRangeY() : 0;
  return typed > 0 ? typed : selectedSkill->dy;
}

int Char::getSpeed() const {
  // A typed speed replaces the whole sum, so the 2 that a mount of kind A or B adds is left out as
  // well.
  if (TypedValues::runSpeed > 0) return TypedValues::runSpeed;
  return speed + (isRidingA || isRidingB ? 2 : 0);
}

int Char::getClassId() const { return nClass ? nClass->classId : 0; }

int Char::getClassGroup() const {
  const int id = getClassId();
  // Two neighbouring ids form a group: 1 and 2 give 1, 3 and 4 give 2, 5 and 6 give 3. Any other
  // id, also that of a character without a class, gives 0.
  return id >= 1 && id <= 6 ? (id + 1) / 2 : 0;
}

int Char::getClassColor() const {
  static constexpr std::array colors{0xF08A00, 0xFF0000, 0x0080FF, 0x719563};
  // The group is between 0 and 3, so the index fits these four colours. Another group needs
  // another colour here.
  return colors[std::size_t(getClassGroup())];
}

// True for the ids 2, 4 and 6, the second of each pair.
bool Char::isChakraClass() const { return getClassGroup() > 0 && getClassId() % 2 == 0; }

Ref<Skill> Char::findSkill(const Ref<SkillTemplate>& t) const {
  for (auto& s : skills)  // by id, because another account's login may have replaced the templates
    if (s && t && s->template_->id == t->id) return s;
  return nullptr;
}

bool Char::isInWaypoint() const {
  const int px = getX(), py = getY();
  // The edges belong to the waypoint, so a character exactly on minX or maxY is inside.
  for (auto& w : TileMap::getWaypoints())
    if (w && px >= w->minX && px <= w->maxX && py >= w->minY && py <= w->maxY) return true;
  return false;
}

Ref<Npc> Char::findNearestNpc(int templateId) {
  const auto own = ownChar();
  Ref<Npc> nearest;
  int best = 0;
  for (auto& npc : GameScr::getNpcs()) {
    if (!npc || !npc->template_ || npc->template_->npcTemplateId != templateId) continue;
    const int d = Res::distance(own->getX(), own->getY(), npc->getX(), npc->getY());
    // At equal distance the one found first stays. The check of nearest lets the first match
    // through, whatever its distance.
    if (nearest && d >= best) continue;
    nearest = npc;
    best = d;
  }
  return nearest;
}

Ref<TaskOrder> Char::findTaskOrder(int kind) {
  for (auto& order : ownChar()->taskOrders)
    if (order && order->kind == kind) return order;
  return nullptr;
}

bool Char::isInView() const { return isInWorldView(paintedX(), paintedY()); }

std::string Char::getCombatPowerText() const { return combatPower < 0 ? "--" : KavroUtil::powerText(combatPower); }

// Every negative value is stored as -1, which getCombatPowerText() shows as two dashes; 0 is a
// real value.
void Char::setCombatPower(std::int64_t v) { combatPower = std::max<std::int64_t>(v, -1); }

int Char::seasonTier() {
  static constexpr std::array steps{200, 600, 1500, 4000};
  // Counts the steps that the score has reached, so the tier is 0 to 4: a score of 599 gives 1,
  // and 600 gives 2.
  return int(std::ranges::count_if(steps, [](int s) { return getSeasonScore() >= s; }));
}

// ---- Life

bool Char::hasEffect(int type) const {
  return std::ranges::any_of(effects, [&](auto& e) { return e->template_->type == type && !e->isOver(); });
}

bool Char::showsEffect(int icon, int seconds) const {
  // An effect with exactly this many seconds left doesn't count.
  return std::ranges::any_of(effects,
                             [&](auto& e) { return e->template_->iconId == icon && e->secondsLeft() > seconds; });
}

void Char::applyDamage(int hpLoss, int mpLoss, bool showHit, int kind) {
  // Only the own character's HP changes here. While it is alive the result is at least 1: with 50
  // HP, a loss of 80 leaves 1, not 0. So this method doesn't bring it to 0 by itself. The loss
  // first goes through takePendingDamage(), and what that returns is subtracted, while the text
  // below shows the full hpLoss.
  if (isOwn) hp = std::max(hp - takePendingDamage(hpLoss), isDead() ? 0 : 1);
  mp -= mpLoss;

  const int textY = getY() - height;
  if (hpLoss > 0) {
    GameScr::startFlyText(text("-", hpLoss), getX(), textY, 0, -2, mFont::FLY_TEXT_0);
    hitFlash = 4;
  } else {
    // Without a loss of HP there is no number and no hitFlash, only a fly text whose style tells
    // the own character from others.
    GameScr::startFlyText("", getX(), textY, 0, -2, isOwn ? mFont::FLY_TEXT_7 : mFont::FLY_TEXT_4);
  }
  // kind matters only if showHit is set, and templates that showBossHit() doesn't list show
  // nothing. Otherwise the common hit animation plays.
  if (showHit) showBossHit(*this, kind);
  else playCharEffectA(AnimationId::hit);
}

void Char::setStand() {
  // The server may have put the character into the air; then let it fall.
  const bool isInAir = isOwn && !TileMap::hasTileBits(x, y, TileMap::TILE_GROUND);
  state = isInAir ? STATE_FALL : STATE_STAND;
  gallopTick = 0;
  standSince = mSystem::currentTimeMillis();
}

void Char::revive() {
  // Speed and the current move are cleared first, so that the character doesn't carry on with a
  // movement from before its death.
  vx = vy = 0;
  currentMove = nullptr;
  setHp(*this, maxHp);
  mp = maxMp;
  setStand();
  // setStand() leaves these counters alone, so they are reset here for the new state to start from
  // 0.
  stateTick = stateArgA = stateArgB = 0;
  ServerEffect::addOnChar(reviveEffect, self(this), 2);
}

void Char::readSpeedMaxHpMp(Message& m) {
  guard("speed and maximum HP", [&] {
    // The order and sizes of the reads follow the message: one byte, then two ints. The current HP
    // and MP stay as they are, even if a new maximum is lower.
    speed = m.reader().readByte();
    maxHp = m.reader().readInt();
    maxMp = m.reader().readInt();
  });
}
