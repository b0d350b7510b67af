/*
 * Defines the accessors that OWN_STATE lists for the character's state, and counts bag items by
 * adding up the quantities of those whose template matches.
 */
#include "game/character/own_state.h"

#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
struct State {
  OWN_STATE(TAB_FIELD)
};

constexpr int flipTicket = 340;

// Empty slots are skipped, and quantities count rather than slots: stacks of 5 and 3 give 8.
int countOf(int ItemTemplate::*field, int value) {
  int count = 0;
  for (auto& item : Char::ownChar()->bag)
    if (item && (*item->template_).*field == value) count += item->quantity;
  return count;
}
}  // namespace

namespace GameScr {
OWN_STATE(TAB_DEFINE)
int hpPotionCount() { return countOf(&ItemTemplate::type, ItemType::hpPotion); }
int mpPotionCount() { return countOf(&ItemTemplate::type, ItemType::mpPotion); }
int getFlipsLeft() { return countInBag(flipTicket); }
int countInBag(int itemTemplate) { return countOf(&ItemTemplate::templateId, itemTemplate); }
}  // namespace GameScr
