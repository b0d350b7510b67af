#include "game/fight/potions.h"

#include <algorithm>

#include "platform/mResources.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Effect.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/kinds.h"
#include "world/own_action.h"

namespace {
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
}  // namespace GameScr
