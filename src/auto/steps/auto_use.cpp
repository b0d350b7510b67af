// Uses items automatically, in turn: first those that the player has marked in the bag, then those in the list of the
// settings.
#include <algorithm>

#include "auto/AdvancedAuto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/bag/auto_items.h"
#include "auto/bag/auto_sell.h"
#include "auto/bag/item_queue.h"
#include "auto/steps/AutoDan.h"
#include "auto/steps/AutoPkRules.h"
#include "net/Session_ME.h"
#include "settings/ClientSettings.h"
#include "tabs/tab.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
// Kept per TAB and separately for the two lists, so that using a marked item doesn't shift the
// turn of the listed ones.
struct State {
  int lastMarked = -1, lastListed = -1;  // item templates
};

// Null if the bag has no such item that is free: empty slots, used-up stacks and items that
// AutoLoot reports as in use don't count.
Ref<Item> findUnused(int id) {
  const auto& bag = Char::ownChar()->bag;
  const auto it = std::ranges::find_if(bag, [=](auto& item) {
    return item && item->template_ && item->template_->templateId == id && item->quantity > 0 &&
           !AutoLoot::IsInUse(*item);
  });
  return it == bag.end() ? nullptr : *it;
}

// Other steps decide about these items. Pills are held back only while AutoDan is enabled, and
// hlct only while AutoPkRules uses it.
bool isLeftToOthers(int id) {
  return AdvancedAuto::IsEntryItem(id) || (AutoDan::IsPill(id) && AutoDan::IsEnabled()) ||
         (id == AutoPkRules::hlct && AutoPkRules::UsesHlct());
}

bool useOneOf(const MyVector<int>& wanted, int& last) {
  auto ids = wanted.copy();
  // The item used last goes to the end: with ids 5, 8, 9 and last 5, the order becomes 8, 9, 5. If
  // last isn't in the list, the order stays.
  if (const auto it = std::ranges::find(ids, last); it != ids.end()) std::ranges::rotate(ids, it + 1);
  for (int id : ids) {
    if (isLeftToOthers(id)) continue;
    const auto item = findUnused(id);
    if (!item) ClientAutoFlow::OnItemUsed(id);
    if (!item || !ClientAutoFlow::CanAutoUse(*item->template_)) continue;
    ClientAutoFlow::QueueAutoUse(item);
    last = id;
    return true;
  }
  return false;
}

AutoStep::Result tick() {
  if (ClientAutoFlow::IsItemUsePending() || !Session_ME::isCurrentConnected()) return AutoStep::GoOn;
  auto& s = tab<State>();
  const auto& settings = ClientSettings::getPreferences();
  // Listed items get their turn only when no marked one could be queued, so a tick queues at most
  // one item.
  if (!useOneOf(GameScr::getMarkedToUse(), s.lastMarked) && settings.isAutoUseItem)
    useOneOf(settings.autoUseIds, s.lastListed);
  return AutoStep::GoOn;
}
// This step runs before ItemUse, which uses the chosen item.
const AutoStep step(AutoStep::Inventory, "items used by themselves", tick);
}  // namespace
