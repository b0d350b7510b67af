#pragma once
// Makes items and skills for tests.
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"

// An item in this slot of the bag, before the server has sent its details.
inline Ref<Item> thing(const Ref<ItemTemplate>& kind, int slot = 0, int quantity = 1) {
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
