// The monsters of the map: they attack, are hit, die and come back. Also training dummies, and the souls of dead
// monsters.
#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <limits>

#include "base/text.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "requests/commands.h"
#include "world/Skill.h"
#include "world/actors.h"
#include "world/characters/BuNhin.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/effects/MobSoul.h"
#include "world/effects/ServerEffect.h"
#include "world/effects/hit_effects.h"
#include "world/items/ItemMap.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/monsters/mob_attack.h"

namespace {
constexpr int hatching = 148;
constexpr int nearby = 23;

// ---- Being hit
// Damage above 32767 is sent as a negative number: 32767 minus the damage.
std::int64_t readDamage(myReader& in) {
  const std::int64_t sent = in.readInt();
  return sent < 0 ? std::numeric_limits<std::int16_t>::max() - sent : sent;
}

void readHit(myReader& in, const Mob& mob) {
  const auto damage = readDamage(in);
  const int style = in.readBoolean() ? mFont::FLY_TEXT_3 : mFont::FLY_TEXT_5;
  GameScr::startFlyText(text("-", damage), mob.getX(), mob.getY() - mob.height, 0, -2, style);
}

// Reads the item that the monster has dropped. Most monsters drop nothing; then the message ends here. If an item
// drops from a monster next to the own character, the character loses its focus on a player.
void readDrop(myReader& in, Mob& mob) {
  if (in.available() == 0) return;
  const int id = in.readShort(), kind = in.readShort(), x = in.readShort(), y = in.readShort();
  auto item = make<ItemMap>(id, kind, mob.getX(), mob.getY(), x, y);
  GameScr::getItemMaps().addElement(item);
  const auto own = Char::ownChar();
  const bool isStruck = mob.hurtBy.get() == own || Skills::wasLastTarget(self(&mob));
  item->isOthersLoot = mob.isAttackedByOthers || !isStruck;
  if (std::abs(item->getX() - own->getX()) <= nearby && std::abs(item->getY() - own->getY()) <= nearby)
    own->charFocus = nullptr;
}

void onHit(Message& m) {
  const auto mob = readMob(m);
  if (!mob) return;
  auto& in = m.reader();
  mob->currentHp = in.readInt();
  mob->isAttackedByOthers = false;
  readHit(in, *mob);
  if (in.available() > 0) mob->rank = in.readByte();
  if (in.available() > 0) mob->maxHp = in.readInt();
}

void onMobHp(Message& m) {
  if (const auto mob = readMob(m)) mob->currentHp = m.reader().readInt();
}

void onDeath(Message& m) {
  const auto mob = readMob(m);
  if (!mob || mob->status == Mob::GONE) return;
  mob->startDie();
  readHit(m.reader(), *mob);
  readDrop(m.reader(), *mob);
}

void onVanish(Message& m) {
  const auto mob = readMob(m);
  if (!mob || mob->status == Mob::GONE) return;
  deliverDamage(*mob);
  mob->status = Mob::GONE;
  ServerEffect::addAt(AnimationId::puff, mob->getX(), mob->getY(), 1);
  readDrop(m.reader(), *mob);
}

void onReturn(Message& m) {
  const auto mob = readMob(m);
  if (!mob) return;
  auto& in = m.reader();
  mob->hpColorKind = in.readByte();
  mob->rank = in.readByte();
  mob->currentHp = mob->maxHp = in.readInt();
  mob->status = Mob::MOVING;
  mob->x = mob->homeX;
  mob->y = mob->homeY;
  mob->isDying = mob->isAttackedByOthers = false;
  mob->hasHeadIcon = mob->isHeld = mob->isBurning = mob->isFrozen = mob->isDazed = false;
  if (mob->templateId == MobId::egg) ServerEffect::addAt(hatching, mob->getX(), mob->getY(), 0);
  else ServerEffect::addAt(AnimationId::puff, mob->getX(), mob->getY(), 1);
}

// ---- Attacks
// Starts an attack. If the monster's last attack hasn't hit yet, the new damage counts at once.
void strike(Mob& mob, const Ref<Char>& target, int hpLoss, int mpLoss) {
  if (mob.hitPending) {
    if (target->isOwn) addPendingDamage(hpLoss);
    target->applyDamage(hpLoss, mpLoss, false, -1);
    mob.addTemplateEffect();
    return;
  }
  mob.damage = hpLoss;
  mob.damageMp = mpLoss;
  mob.setAttack(target);
}

void readShot(myReader& in, Mob& mob) {
  const int effect = in.readShort(), sequence = in.readByte(), kind = in.readByte();
  mob.setShotEffect(effect, sequence, kind);
}

void onStrikeOwn(Message& m) {
  const auto mob = readMob(m);
  if (!mob) return;
  const int hpLoss = m.reader().readInt(), mpLoss = m.reader().readInt();
  strike(*mob, Char::ownChar(), hpLoss, mpLoss);
  readShot(m.reader(), *mob);
}

void onStrikePlayer(Message& m) {
  const auto mob = readMob(m);
  if (!mob) return;
  const auto player = readPlayer(m);
  if (!player) return;
  const int before = player->hp, left = m.reader().readInt();
  player->hp = std::max(left, player->isDead() ? 0 : 1);
  player->mp = m.reader().readInt();
  strike(*mob, player, before - left, 0);
  readShot(m.reader(), *mob);
}

void onStrikeDummy(Message& m) {
  const auto mob = readMob(m);
  if (!mob) return;
  const auto dummy = GameScr::buNhinAt(m.reader().readShort());
  if (!dummy) return;
  mob->setAttackDummy(dummy);
  readShot(m.reader(), *mob);
}

// ---- Training dummies
void onDummy(Message& m) {
  auto name = m.reader().readUTF();
  const int x = m.reader().readShort(), y = m.reader().readShort();
  GameScr::getBuNhins().addElement(make<BuNhin>(std::move(name), x, y));
  ServerEffect::addAt(AnimationId::puff, x, y, 1);
}

void onDummyGone(Message& m) {
  const auto dummy = GameScr::buNhinAt(m.reader().readShort());
  if (!dummy) return;
  GameScr::getBuNhins().removeElement(dummy);
  ServerEffect::addAt(AnimationId::puff, dummy->x, dummy->y, 1);
}

// ---- Souls, which fly from a dead monster to a character
void onSoul(Message& m) {
  const auto mob = readMob(m);
  if (!mob) return;
  if (const auto c = readOwnOrPlayer(m)) GameScr::getMobSouls().addElement(make<MobSoul>(mob->getX(), mob->getY(), c));
}
void onSoulGlow(Message& m) {
  if (const auto c = readOwnOrPlayer(m)) GameScr::getMobSouls().addElement(make<MobSoul>(c->getX(), c->getY()));
}

// ---- Temporary states
template <bool Mob::*state>
void onState(Message& m) {
  if (const auto mob = readMob(m)) (*mob).*state = m.reader().readBoolean();
}

void onFrozen(Message& m) {
  const auto mob = readMob(m);
  if (!mob) return;
  const bool wasFrozen = std::exchange(mob->isFrozen, m.reader().readBoolean());
  if (wasFrozen && !mob->isFrozen && mob->isAlive())
    ServerEffect::addAt(AnimationId::awakening, mob->getX(), mob->getY() - 9, 1);
}

const Incoming rows({{Cmd::MobReturn, onReturn},
                     {Cmd::MobDeath, onDeath},
                     {Cmd::MobStrikesOwn, onStrikeOwn},
                     {Cmd::MobStrikesPlayer, onStrikePlayer},
                     {Cmd::MobHit, onHit},
                     {Cmd::MobHp, onMobHp},
                     {Cmd::Soul, onSoul},
                     {Cmd::SoulGlow, onSoulGlow},
                     {Cmd::Dummy, onDummy},
                     {Cmd::StrikeDummy, onStrikeDummy},
                     {Cmd::DummyGone, onDummyGone},
                     {Cmd::MobVanishes, onVanish},
                     {Cmd::MobHeadIcon, onState<&Mob::hasHeadIcon>},
                     {Cmd::MobHeld, onState<&Mob::isHeld>},
                     {Cmd::MobBurning, onState<&Mob::isBurning>},
                     {Cmd::MobFrozen, onFrozen},
                     {Cmd::MobDazed, onState<&Mob::isDazed>}});
}  // namespace
