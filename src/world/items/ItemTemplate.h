#pragma once
// The properties that all items of one kind share, and the table of all kinds.
#include <string>

#include "base/ref.h"

class ItemTemplate : public Object {
 public:
  ItemTemplate() = default;
  ItemTemplate(int templateId, int type, int gender, std::string name, std::string description, int level, int iconId,
               int partId, bool isStackable);

  int templateId = 0;
  int type = 0;    // an ItemType; below 16: worn, or a book; 29 to 32: worn by a mount; 33: a mount
  int gender = 2;  // 0 female, 1 male, 2 and above: for both
  std::string name;
  std::string description;
  int level = 0;  // level that a character needs to use it
  int iconId = 0;
  int partId = -1;
  bool isStackable = false;
};

namespace ItemTemplates {
Ref<ItemTemplate> getTemplate(int id);  // null if there is none
void addTemplate(const Ref<ItemTemplate>& t);
}  // namespace ItemTemplates
