// Finds items in the bag of the own character, and marks which options of worn items are active.
#include <algorithm>

#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
constexpr int setOption = 2;

Ref<Item> itemAt(const Array<Ref<Item>>& list, int index) {
  return index >= 0 && index < list.size() ? list[index] : Ref<Item>();
}

void markOptions(const Ref<Item>& item, int bonuses) {
  if (!item || !item->options) return;
  for (auto& o : *item->options) {
    if (!o) continue;
    const int kind = o->template_->kind;
    static constexpr std::array unlockedAt{4, 8, 12, 14, 16};  // upgrade levels for options of the kinds 3 to 7
    o->active = 0;
    if (kind == setOption) o->active = bonuses-- > 0;
    else if (kind >= 3 && kind <= 7) o->active = item->upgrade >= unlockedAt[std::size_t(kind - 3)];
  }
}
}  // namespace

int Char::indexOfItemInBag(int templateId) {
  auto& bag = ownChar()->bag;
  auto it = std::ranges::find_if(
      bag, [&](auto& i) { return i && i->template_->templateId == templateId && i->quantity > 0; });
  return it == bag.end() ? -1 : int(it - bag.begin());
}

Ref<Item> Char::findItemInBag(int templateId) { return itemAt(ownChar()->bag, indexOfItemInBag(templateId)); }
bool Char::hasItemInBag(int templateId) { return indexOfItemInBag(templateId) >= 0; }

int Char::countFreeBagSlots() {
  return int(std::ranges::count_if(ownChar()->bag, [](auto& item) { return !item; }));
}

void Char::updateItemOptionMarks() {
  // The pieces of the three sets. Two worn pieces activate one bonus of the set, three pieces activate two.
  static constexpr std::array<std::array<int, 3>, 3> sets{{{0, 6, 5}, {2, 8, 7}, {3, 4, 9}}};
  for (auto& [first, second, third] : sets) {
    const int bonuses = bool(itemAt(body, first)) + bool(itemAt(body, second)) - !itemAt(body, third);
    for (int slot : {first, second, third}) markOptions(itemAt(body, slot), bonuses);
  }
  auto weapon = itemAt(body, ItemType::weapon);
  if (!weapon || !weapon->options) return;
  for (auto& o : *weapon->options)
    if (o && o->template_->kind == setOption) o->active = weapon->tier == getClassGroup();
}
