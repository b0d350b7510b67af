/*
 * Keeps the item kinds in one map by templateId: addTemplate fills it, the other functions look
 * ids up.
 */
#include "world/ItemTemplate.h"

#include "world/shared_tables.h"

// Built at the first call, so it exists even for code that runs before main().
std::unordered_map<int, Ref<ItemTemplate>>& itemTable() {
  static std::unordered_map<int, Ref<ItemTemplate>> t;
  return t;
}

ItemTemplate::ItemTemplate(int templateId, int type, int gender, std::string name, std::string description, int level,
                           int iconId, int partId, bool isStackable)
    : templateId(templateId),
      type(type),
      gender(gender),
      name(std::move(name)),
      description(std::move(description)),
      level(level),
      iconId(iconId),
      partId(partId),
      isStackable(isStackable) {}

namespace ItemTemplates {
Ref<ItemTemplate> getTemplate(int id) {
  // find() rather than [], which would add a null entry for an unknown id.
  auto it = itemTable().find(id);
  return it == itemTable().end() ? Ref<ItemTemplate>() : it->second;
}

// A second template with the same id replaces the first.
void addTemplate(const Ref<ItemTemplate>& t) { itemTable()[t->templateId] = t; }

int getIconId(int id) {
  auto t = getTemplate(id);
  return t ? t->iconId : -1;
}
}  // namespace ItemTemplates
