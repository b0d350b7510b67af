#pragma once
// What all items of one kind share, and the table of all kinds.
#include <string>

#include "base/ref.h"

class ItemTemplate : public Object {
 public:
  ItemTemplate() = default;
  ItemTemplate(int templateId, int type, int gender, std::string name, std::string description, int level, int iconId,
               int partId, bool isStackable);

  int templateId = 0;
  int type = 0;    // below 16 worn, 16 HP and 17 MP potions, 18 food, 29-33 worn by a mount
  int gender = 2;  // 0, 1; 2 and above: anybody
  std::string name;
  std::string description;
  int level = 0;  // required
  int iconId = 0;
  int partId = -1;
  bool isStackable = false;
};

namespace ItemTemplates {
Ref<ItemTemplate> getTemplate(int id);  // null when absent
void addTemplate(const Ref<ItemTemplate>& t);
}  // namespace ItemTemplates
