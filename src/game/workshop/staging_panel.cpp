#include "game/workshop/staging_panel.h"

#include <algorithm>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "base/text.h"
#include "game/workshop/staging.h"
#include "platform/mResources.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;

// Tells which items the player has put into the open panel so far.
std::string stagedItemsText() {
  std::vector<std::pair<std::string, int>> kinds;
  std::set<int> counted;  // slots of the bag; an upgrade shows the same item twice, before and after
  for (auto& block : Panel::opened<ServicePanel>()->kind.blocks())
    for (auto& item : block.items) {
      const auto own = item ? findOwnItem(item->index) : nullptr;
      if (!own || isInBag(own) || own->template_ != item->template_ || !counted.insert(item->index).second) continue;
      const auto& name = item->template_->name;
      const auto known = std::ranges::find_if(kinds, [&](auto& kind) { return kind.first == name; });
      (known == kinds.end() ? kinds.emplace_back(name, 0) : *known).second += item->quantity;
    }
  std::string all;
  for (const auto& [name, count] : kinds)
    all += text(all.empty() ? ": " : ", ", name, count > 1 ? text(" x", count) : "");
  return all.empty() ? mResources::chooseToPutIn : mResources::putIn + all;
}

ServicePanel::Kind withStaging(ServicePanel::Kind kind) {
  kind.bagHint = stagedItemsText;
  kind.closing = returnStagedItems;
  return kind;
}
}  // namespace

StagingPanel::StagingPanel(const Kind& kind) : ServicePanel(withStaging(kind)) {}
