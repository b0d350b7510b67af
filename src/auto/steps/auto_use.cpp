// Items that the player wants to be used by themselves: those marked in the bag, then those of the settings' list. They
// take turns.
#include <algorithm>
#include <vector>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/PlayerAsked.h"
#include "auto/steps/AutoDan.h"
#include "auto/steps/AutoPkRules.h"
#include "game/character/auto_items.h"
#include "net/Session_ME.h"
#include "tabs/tab.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
struct Worn {
  Weak<Item> item;
  int kind, slot = -1;  // of the bag, once it has been taken off
};
struct State {
  int lastMarked = -1, lastListed = -1;  // item templates
  std::vector<Worn> worn;
};

bool isWanted(int id) {
  return GameScr::getMarkedToUse().contains(id) || ClientSettings::getPreferences().autoUseIds.contains(id);
}
bool wasWorn(const State& s, const Ref<Item>& item) {
  return std::ranges::any_of(s.worn, [&](auto& one) { return one.item.get() == item; });
}

// The bag comes anew after a lost link. What was worn is locked, and lies where it lay.
void findAgain(Worn& one) {
  const auto& bag = Char::ownChar()->bag;
  const auto known = one.item.get();
  const auto it = std::ranges::find(bag, known);
  if (known && it != bag.end()) return void(one.slot = int(it - bag.begin()));
  const auto item = one.slot >= 0 && one.slot < bag.size() ? bag[one.slot] : nullptr;
  if (item && item->isLock && item->template_->templateId == one.kind) one.item = item;
}

// What has been taken off, or for something better, isn't put on again as long as its kind is wanted.
void noteWorn(State& s) {
  const auto own = Char::ownChar();
  if (own->bag.empty()) return;  // it is still to come
  for (auto& one : s.worn) findAgain(one);
  std::erase_if(s.worn, [](auto& one) { return !one.item || !isWanted(one.kind); });
  for (auto* worn : {&own->body, &own->mountSlots})
    for (auto& item : *worn)
      if (item && isWanted(item->template_->templateId) && !wasWorn(s, item))
        s.worn.push_back({item, item->template_->templateId});
}

Ref<Item> findUnworn(const State& s, int id) {
  const auto isIt = [&](auto& item) {
    return item && item->template_ && item->template_->templateId == id && item->quantity > 0 && !wasWorn(s, item);
  };
  const auto& bag = Char::ownChar()->bag;
  const auto it = std::ranges::find_if(bag, isIt);
  return it == bag.end() ? nullptr : *it;
}

bool isLeftToOthers(int id) {
  return AdvancedAuto::IsEntryItem(id) || (AutoDan::IsPill(id) && AutoDan::IsEnabled()) ||
         (id == AutoPkRules::hlct && AutoPkRules::UsesHlct());
}

bool useOneOf(const State& s, const MyVector<int>& wanted, int& last) {
  auto ids = wanted.copy();
  if (const auto it = std::ranges::find(ids, last); it != ids.end()) std::ranges::rotate(ids, it + 1);
  for (int id : ids) {
    if (isLeftToOthers(id)) continue;
    const auto item = findUnworn(s, id);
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
  noteWorn(s);
  const auto& settings = ClientSettings::getPreferences();
  if (!useOneOf(s, GameScr::getMarkedToUse(), s.lastMarked) && settings.isAutoUseItem && !IsPlayerSetting())
    useOneOf(s, settings.autoUseIds, s.lastListed);
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::Inventory, "items used by themselves", tick);  // chosen before ItemUse goes on
}  // namespace
