/*
 * Looks for a potion in the bag and asks the server to use it by its bag index, or tells the
 * player why none can be used.
 */
#include "game/fight/potions.h"

#include <algorithm>

#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/InfoMe.h"
#include "world/Effect.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
void usePotion(int type, const std::string& noneLeft) {
  const auto own = Char::ownChar();
  const auto isPotion = [&](auto& item) { return item && item->template_->type == type; };
  // The first potion that the character's level allows wins, not the strongest. At level 20, with
  // a level 30 potion at index 0 and a level 10 potion at index 4, index 4 is sent.
  for (int i = 0; i < own->bag.size(); i++)
    if (isPotion(own->bag[i]) && own->bag[i]->template_->level <= own->level) return Service::GetCurrent()->useItem(i);
  if (std::ranges::any_of(own->bag, isPotion)) InfoMe::showSystemMessage(mResources::levelTooLowToUse);
  else if (GameScr::getAutoAttackState() != 1) InfoMe::showSystemMessage(noneLeft);
}
}  // namespace

namespace GameScr {
void useHpPotion() {
  const bool isWorking = std::ranges::any_of(Char::ownChar()->effects, [](auto& e) {
    // An effect in its last second no longer counts, so the next potion can follow without a gap.
    return e && e->template_->type == EffectType::hpPotion && e->secondsLeft() > 1;
  });
  if (!isWorking) usePotion(ItemType::hpPotion, mResources::hpPotionsGone);
}

void useMpPotion() { usePotion(ItemType::mpPotion, mResources::mpPotionsGone); }
}  // namespace GameScr
