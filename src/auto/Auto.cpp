#include "auto/Auto.h"

#include <algorithm>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/steps/full_zone.h"
#include "auto/travel.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/fight/potions.h"
#include "game/settings/settings.h"
#include "map/route.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/reply_timeout.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "world/Effect.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
constexpr int lastMapWithDoors = 165;  // a journey finds no way to maps with a higher id
// Pauses after an HP potion, while a mode runs (hpMs) and while none runs (hpWithoutModeMs), and after an MP potion or
// food (quickMs).
constexpr int hpMs = 2500, hpWithoutModeMs = 5000, quickMs = 1000;
constexpr int zoneMs = 2000, noticeMs = 5000;

struct Use {
  std::int64_t at = -reply_timeout::ms;
  int left = 0;  // items of this type in the bag at the last use; if there are still as many, no reply has come
  std::int64_t nextNotice = 0;
};
struct State {
  Use hp, mp, food;
  std::int64_t nextZone = 0;
};

bool isBelow(int value, int max, int percent) { return value < std::int64_t(max) * percent / 100; }

// Uses the first matching item of the bag, but not until `pause` ms after the last use, or `patience` ms if the server
// hasn't replied to that use. False: the bag has no such item.
template <class Test>
bool useFirst(int type, Use& last, int pause, int patience, Test isRight) {
  const auto& bag = Char::ownChar()->bag;
  const auto isMeant = [&](auto& item) { return item && item->template_->type == type && isRight(*item->template_); };
  const auto isThere = [&](auto& item) { return isMeant(item) && !awaited::mayChange(item->index); };
  int left = 0;
  for (auto& item : bag)
    if (isMeant(item)) left += item->quantity;
  const auto it = std::ranges::find_if(bag, isThere);
  if (it == bag.end() || steadyMs() < last.at + (left == last.left ? patience : pause))
    return std::ranges::any_of(bag, isMeant);
  Service::GetCurrent()->useItem(int(it - bag.begin()));
  last = {steadyMs(), left};
  return true;
}

bool hasMode() { return bool(Handle::GetCurrentAuto()); }
bool isBeingHealed(const Char& c) { return c.hasEffect(EffectType::healing) || c.hasEffect(EffectType::hpPotion); }
bool hasAnyEffect(const Char& c) {
  return std::ranges::any_of(c.effects, [](auto& effect) { return !effect->isOver(); });
}
bool isOldEnough(const ItemTemplate& t) { return t.level <= Char::ownChar()->level; }

// Tells the player that there is no potion to drink: in the status while a mode runs, otherwise by a toast every five
// seconds.
void reportMissing(int potion) {
  const bool isHp = potion == ItemType::hpPotion;
  if (hasMode()) return Handle::ShowMinorWaitReason(isHp ? "hết bình HP" : "hết bình MP");
  // Report used up HP potions only while the character has an effect, such as a buff. Otherwise a player who plays on
  // with few HP and no potions would get the toast every five seconds.
  if (isHp && GameScr::hpPotionCount() == 0 && !hasAnyEffect(*Char::ownChar())) return;
  auto& next = (isHp ? tab<State>().hp : tab<State>().mp).nextNotice;
  if (steadyMs() < next) return;
  next = steadyMs() + noticeMs;
  isHp ? GameScr::useHpPotion() : GameScr::useMpPotion();  // shows a toast that tells why there is no potion to use
}

// Requests the zone directly, on maps without a zone keeper.
void askForZone(int zone) {
  auto& next = tab<State>().nextZone;
  if (steadyMs() < next || Char::isMapChangeRequested()) return;
  next = steadyMs() + zoneMs;
  ClientAutoFlow::AskForZone(zone);
}
}  // namespace

bool Auto::IsCharDead(const Char& c) { return c.hp <= 0 || c.isDead(); }

bool Auto::IsHurt(const Char& c) { return isBelow(c.hp, c.maxHp, ClientSettings::getPreferences().aHpValue); }

// If the server doesn't reply, an HP potion is requested again after the usual pause; otherwise the character could die
// on a slow connection.
bool Auto::Drink(int potion) {
  auto& s = tab<State>();
  const int pause = hasMode() ? hpMs : hpWithoutModeMs;
  if (potion == ItemType::hpPotion) return useFirst(potion, s.hp, pause, pause, isOldEnough);
  return useFirst(potion, s.mp, quickMs, reply_timeout::ms, isOldEnough);
}

// While no mode runs, the character drinks HP potions less often and eats only the chosen food.
void Auto::TickSupport() {
  const auto own = Char::ownChar();
  const auto& settings = ClientSettings::getPreferences();
  if (IsCharDead(*own)) return;
  const bool isNew = mSystem::currentTimeMillis() < own->createdAt + hpWithoutModeMs;
  const bool mayHeal = hasMode() || (!isNew && !isBeingHealed(*own));
  const bool mayEat = hasMode() || !GameScr::getIsSettingsPanel();
  const bool needsHp = settings.isAHP && IsHurt(*own) && mayHeal;
  const bool needsMp = settings.isAMP && isBelow(own->mp, own->maxMp, settings.aMpValue);
  if (needsHp && !Drink(ItemType::hpPotion)) reportMissing(ItemType::hpPotion);
  if (needsMp && !Drink(ItemType::mpPotion)) reportMissing(ItemType::mpPotion);
  if (!settings.isAFood || own->hasEffect(EffectType::food) || !mayEat) return;
  const auto eat = [](auto isRight) {
    return useFirst(ItemType::food, tab<State>().food, quickMs, reply_timeout::ms, isRight);
  };
  const auto isChosen = [&](auto& t) { return t.level == settings.aFoodValue && isOldEnough(t); };
  if (!eat(isChosen) && hasMode() && !hasAnyEffect(*own)) eat(isOldEnough);
}

void Auto::RestoreMana() {
  Handle::ShowWaitReason("chờ hồi MP");
  const auto& settings = ClientSettings::getPreferences();
  const auto own = Char::ownChar();
  const bool isWar = TileMap::isArenaMap(TileMap::getMapId()) && own->pkType >= Char::FACTION_4;
  // In a match, the character mustn't die on purpose: that would lose the match.
  const bool isMatch = isWar || own->pkType == Char::PK_CLOSED || own->duelCharId != Char::nobody;
  const bool mayDie = settings.IsDieMP && !isMatch && !Char::isOnPeacefulMap();
  if (!(settings.isAMP && Drink(ItemType::mpPotion)) && mayDie) Handle::Suicide();
}

bool Auto::Go(int map, int zone) {
  if (map != TileMap::getMapId()) {
    const bool hasDoors = map >= 0 && map <= lastMapWithDoors;
    if (!hasDoors || TileMap::travelTo(map) == TileMap::Travel::NoWay)
      Handle::ShowWaitReason(text("chưa có đường về map ", map));
    return false;
  }
  if (zone < -1 || zone == TileMap::getZoneId()) return true;
  const bool hasKeeper = bool(Char::findNearestNpc(NpcId::zoneKeeper));
  if ((zone < 0 && !hasKeeper) || !isWorthWaitingFor(map, zone)) return true;
  if (hasKeeper) ClientAutoFlow::BeginZoneChange(self(this), zone);
  else askForZone(zone);
  return false;
}
