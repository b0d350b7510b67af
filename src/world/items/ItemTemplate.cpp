/*
 * Keeps one shared ItemTemplate for each templateId in a map, which addTemplate() fills and
 * getTemplate() reads.
 */
#include "world/items/ItemTemplate.h"

#include <unordered_map>

#include "platform/server_tables.h"

namespace {
std::unordered_map<int, Ref<ItemTemplate>> table;
const ServerTables shared{table};
}  // namespace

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
  auto it = table.find(id);
  return it == table.end() ? Ref<ItemTemplate>() : it->second;
}

// A template with an id that is already in the table takes the old one's place. The argument must
// not be null, because its templateId is read as the key.
void addTemplate(const Ref<ItemTemplate>& t) { table[t->templateId] = t; }
}  // namespace ItemTemplates
