// Potions, and skills that help another player.
#include <algorithm>

#include "game/fight/auto_attack.h"
#include "game/fight/skill_use.h"
#include "map/TileMap.h"
#include "map/tiles.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Effect.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/SkillPaint.h"
#include "world/kinds.h"

namespace {
constexpr int helpMs = 500, helpAnimation = 49;

struct State {
  std::int64_t lastHelp = 0;
};

void usePotion(int type, const std::string& noneLeft) {
  auto own = Char::ownChar();
  if (own->useItemOfType(type)) return;
  const bool hasAny = std::ranges::any_of(own->bag, [&](auto& item) { return item && item->template_->type == type; });
  if (hasAny) InfoMe::showSystemMessage(mResources::levelTooLowToUse);
  else if (GameScr::getAutoAttackState() != 1) InfoMe::showSystemMessage(noneLeft);
}
}  // namespace

namespace GameScr {
void useHpPotion() {
  const bool isWorking = std::ranges::any_of(Char::ownChar()->effects, [](auto& e) {
    return e && e->template_->type == EffectType::hpPotion && e->secondsLeft() > 1;
  });
  if (!isWorking) usePotion(ItemType::hpPotion, mResources::hpPotionsGone);
}

void useMpPotion() { usePotion(ItemType::mpPotion, mResources::mpPotionsGone); }

void useSkillOnCharThrottled(int charId) {
  auto own = Char::ownChar();
  const auto now = mSystem::currentTimeMillis();
  if (auto& last = tab<State>().lastHelp; now - last >= helpMs) {
    last = now;
    if (auto service = Service::GetCurrent()) service->useSkillOnChar(charId);
  }
  const bool isOnGround = TileMap::hasTileBits(own->x, own->y, TileMap::TILE_GROUND);
  own->castSkill(SkillPaint::find(helpAnimation), isOnGround ? 0 : 1);
}
}  // namespace GameScr
