// Sells and drops items that the player has marked in the bag or listed in the loot settings. Sends one request at a
// time, and none for a slot whose last request has no reply yet.
#include <algorithm>
#include <map>
#include <set>

#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/bag/AutoLoot.h"
#include "net/Session_ME.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "requests/patience.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
constexpr int firstKept = 292, lastKept = 305;  // item templates that are never dropped

struct Asked {
  Weak<Item> item;
  int quantity = 0;
  RetryLimit tries;
};
struct State {
  enum { endsWithCharacter };
  std::set<int> toDrop, toSell;  // item templates
  std::map<int, Asked> asked;    // by slot
  std::int64_t next = 0;
};

auto& keepers() {
  static std::vector<bool (*)(const Ref<Item>&)> all;
  return all;
}

// Removes the marks of items that have left the bag.
State& state() {
  auto& s = tab<State>();
  const auto hasLeft = [](int id) {
    return std::ranges::none_of(Char::ownChar()->bag, [&](auto& item) {
      return item && item->quantity > 0 && item->template_ && item->template_->templateId == id;
    });
  };
  std::erase_if(s.toDrop, hasLeft);
  std::erase_if(s.toSell, hasLeft);
  return s;
}

// False while the last request for this item has no reply yet. On a slow connection, a second one could sell another
// item that has come into the slot meanwhile.
bool mayAsk(State& s, int slot, const Ref<Item>& item) {
  auto& asked = s.asked[slot];
  if (!(asked.item.get() == item) || asked.quantity != item->quantity) asked = {item, item->quantity, {}};
  return asked.tries.next(patience::answerMs) == RetryLimit::Ask;
}

bool isListed(int option, int id) {
  return AutoLoot::IsOn(option) && std::ranges::count(AutoLoot::GetIdList(option), id) > 0;
}

enum Fate { Stays, IsDropped, IsSold };
Fate fateOf(const State& s, const Ref<Item>& kept) {
  if (std::ranges::any_of(keepers(), [&](auto isNeeded) { return isNeeded(kept); })) return Stays;
  const auto& item = *kept;
  const int id = item.template_->templateId;
  const bool isForSale = s.toSell.contains(id), isForGround = s.toDrop.contains(id);
  if (AutoLoot::IsInUse(item)) return Stays;
  const bool isDear = item.isAlwaysKept();
  const bool isUnwanted = isForGround || (!isDear && !isForSale && isListed(AutoLoot::Drop, id));
  if (isUnwanted && !item.isLock && (id < firstKept || id > lastKept)) return IsDropped;
  return !isDear && (isForSale || (!isForGround && isListed(AutoLoot::Sell, id))) ? IsSold : Stays;
}

AutoStep::Result tick() {
  if (!Session_ME::isCurrentConnected() || Char::isMapChangeRequested()) return AutoStep::GoOn;
  auto& s = state();
  if (steadyMs() < s.next) return AutoStep::GoOn;
  const auto& bag = Char::ownChar()->bag;
  for (int slot = 0; slot < bag.size(); slot++) {
    const auto& item = bag[slot];
    if (!item || !item->template_ || item->quantity <= 0) continue;
    const auto fate = fateOf(s, item);
    if (fate == Stays || !mayAsk(s, slot, item)) continue;
    if (fate == IsDropped) Service::GetCurrent()->dropItem(slot);
    else Service::GetCurrent()->sellItem(slot);
    s.next = steadyMs() + ClientAutoFlow::itemMs;
    break;
  }
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::Inventory, "inventory", tick);
const At linkEnded(Moment::ConnectionEnded, "marks of the bag", [] { tab<State>() = {}; });
}  // namespace

bool AutoLoot::IsInUse(const Item& item) { return item.upgrade > 0 || (item.isLock && item.isWearable()); }

bool AutoLoot::IsSoldAtOnce(const Ref<Item>& item) { return fateOf(state(), item) == IsSold; }

AutoLoot::Keep::Keep(bool (*test)(const Ref<Item>&)) { keepers().push_back(test); }

bool AutoLoot::IsMarked(int itemTemplate, bool toSell) {
  const auto& s = state();
  return (toSell ? s.toSell : s.toDrop).contains(itemTemplate);
}

bool AutoLoot::ToggleMark(const Ref<Item>& item, bool toSell) {
  const auto& bag = Char::ownChar()->bag;
  const bool isThere = item && item->template_ && item->quantity > 0 && item->index >= 0 && item->index < bag.size() &&
                       bag[item->index] == item;
  if (!isThere || !Session_ME::isCurrentConnected()) return false;
  auto& s = state();
  const int id = item->template_->templateId;
  auto& marks = toSell ? s.toSell : s.toDrop;
  if (marks.erase(id) > 0) return true;
  marks.insert(id);
  (toSell ? s.toDrop : s.toSell).erase(id);
  return true;
}
