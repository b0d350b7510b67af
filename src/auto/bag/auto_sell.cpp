#include "auto/bag/auto_sell.h"

#include <algorithm>
#include <map>
#include <set>

#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/bag/AutoLoot.h"
#include "base/hook.h"
#include "base/text.h"
#include "game/shop/buying.h"
#include "net/Session_ME.h"
#include "platform/bilingual.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "requests/reply_timeout.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
constexpr int firstKept = 292, lastKept = 305;  // item templates that aren't dropped automatically

struct Request {
  Weak<Item> item;
  int quantity = 0;
  RetryLimit tries;
};
struct State {
  enum { endsWithCharacter };
  std::set<int> toDrop, toSell;  // item templates
  std::map<int, Request> asked;  // the last request for each slot of the bag
  std::int64_t next = 0;
};

auto& protections() {
  static std::vector<bool (*)(const Ref<Item>&)> all;
  return all;
}

// Returns the state, after removing the marks of items that have left the bag.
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

// False while a request for this item waits for its reply, and for longer if several requests got none. On a slow
// connection, a second request could sell another item that has come into the slot meanwhile.
bool mayRequest(State& s, int slot, const Ref<Item>& item) {
  auto& asked = s.asked[slot];
  if (!(asked.item.get() == item) || asked.quantity != item->quantity) asked = {item, item->quantity, {}};
  return asked.tries.next(reply_timeout::ms) == RetryLimit::Ask;
}

bool isListed(int option, int id) {
  return AutoLoot::IsOn(option) && std::ranges::count(AutoLoot::GetIdList(option), id) > 0;
}

enum Outcome { Kept, Dropped, Sold };
Outcome outcomeFor(const State& s, const Ref<Item>& checked) {
  if (std::ranges::any_of(protections(), [&](auto isNeeded) { return isNeeded(checked); })) return Kept;
  const auto& item = *checked;
  const int id = item.template_->templateId;
  const bool isMarkedToSell = s.toSell.contains(id), isMarkedToDrop = s.toDrop.contains(id);
  if (AutoLoot::IsInUse(item)) return Kept;
  const bool isValuable = item.isAlwaysKept();
  const bool isUnwanted = isMarkedToDrop || (!isValuable && !isMarkedToSell && isListed(AutoLoot::Drop, id));
  if (isUnwanted && !item.isLock && (id < firstKept || id > lastKept)) return Dropped;
  return !isValuable && (isMarkedToSell || (!isMarkedToDrop && isListed(AutoLoot::Sell, id))) ? Sold : Kept;
}

AutoStep::Result tick() {
  if (!Session_ME::isCurrentConnected() || Char::isMapChangeRequested()) return AutoStep::GoOn;
  auto& s = state();
  if (steadyMs() < s.next) return AutoStep::GoOn;
  const auto& bag = Char::ownChar()->bag;
  for (int slot = 0; slot < bag.size(); slot++) {
    const auto& item = bag[slot];
    if (!item || !item->template_ || item->quantity <= 0) continue;
    const auto outcome = outcomeFor(s, item);
    if (outcome == Kept || !mayRequest(s, slot, item)) continue;
    if (outcome == Dropped) Service::GetCurrent()->dropItem(slot);
    else Service::GetCurrent()->sellItem(slot);
    s.next = steadyMs() + ClientAutoFlow::itemMs;
    break;
  }
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::Inventory, "inventory", tick);

// Tells the player if the item that was just ordered will be sold as soon as it is in the bag.
void warnIfSoldAtOnce(const Ref<Item>& item) {
  if (outcomeFor(state(), item) != Sold) return;
  InfoMe::showSystemMessage(
      text(item->template_->name, bilingual(": đang tự bán loại này.", ": you sell these automatically.")));
}
const SetHook hook{GameScr::onItemOrdered, warnIfSoldAtOnce};
const At connectionEnded(Moment::ConnectionEnded, "marks of the bag", [] { tab<State>() = {}; });
}  // namespace

bool AutoLoot::IsInUse(const Item& item) { return item.upgrade > 0 || (item.isLock && item.isWearable()); }

AutoLoot::Keep::Keep(bool (*test)(const Ref<Item>&)) { protections().push_back(test); }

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
