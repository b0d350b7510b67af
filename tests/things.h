#pragma once
// What a character owns and fights with, for tests that bring their own world.
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"

// As it lies in that slot of the bag, before its details have come.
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
