// Uses items by themselves: those that the player has marked in the bag, then those of the settings.
#include <algorithm>

#include "Functions/Auto/AutoStep.h"
#include "Functions/Auto/ClientAutoFlow.h"
#include "app/ClientSettings.h"
#include "game/character/auto_items.h"
#include "game/social_state.h"
#include "net/Session_ME.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
constexpr int firstPill = 275, lastPill = 278, peaceCharm = 257;

// The steps of their own settings look after these.
bool isSpokenFor(int kind) {
  const auto& wanted = ClientSettings::getPreferences();
  return (wanted.AutoUseDan && kind >= firstPill && kind <= lastPill) || (wanted.AutoHlct && kind == peaceCharm);
}

Ref<Item> findInBag(int kind) {
  const auto& bag = Char::ownChar()->bag;
  const auto item = std::ranges::find_if(
      bag, [&](auto& i) { return i && i->template_ && i->template_->templateId == kind && i->quantity > 0; });
  return item == bag.end() ? nullptr : *item;
}

// The next one has its turn after it.
bool useOne(MyVector<int>& kinds) {
  for (int kind : kinds.copy()) {
    if (isSpokenFor(kind)) continue;
    const auto item = findInBag(kind);
    if (!item) {
      ClientAutoFlow::OnItemUsed(kind);
    } else if (ClientAutoFlow::CanAutoUse(*item->template_)) {
      ClientAutoFlow::QueueAutoUse(item);
      kinds.removeElement(kind);
      kinds.addElement(kind);
      return true;
    }
  }
  return false;
}

AutoStep::Result tick() {
  if (ClientAutoFlow::IsItemUsePending() || !Session_ME::isCurrentConnected()) return AutoStep::GoOn;
  if (!useOne(GameScr::getMarkedToUse()) && ClientSettings::getPreferences().isAutoUseItem)
    useOne(GameScr::getAutoUseIds());
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::ItemUse, "marked items", tick);
}  // namespace
