#pragma once
// Makes items and skills for tests.
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

// Makes an item for this slot of the bag, but doesn't put it there. The client has no details of the item yet.
inline Ref<Item> makeItem(const Ref<ItemTemplate>& kind, int slot = 0, int quantity = 1) {
  auto item = make<Item>();
  item->template_ = kind;
  item->uiKind = Item::BAG, item->index = slot, item->quantity = quantity;
  return item;
}

inline Ref<Skill> attackSkill() {
  auto skill = make<Skill>();
  skill->template_ = make<SkillTemplate>();
  skill->template_->type = SkillTemplate::ATTACK;
  skill->dx = skill->dy = 60, skill->coolDown = 500, skill->maxTargets = 1;
  return skill;
}
