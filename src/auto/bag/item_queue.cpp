/*
 * Holds at most one queued item in the state of the tab and uses it step by step. QueueAutoUse
 * fills the queue, each tick hands it to useNext, and a false result empties it. The item's
 * quantity serves as the reply: as long as it equals the one noted at the last use, the next use
 * waits. The attempts are kept by template outside the queue, so they outlast it, and CanAutoUse
 * can hold back an item that is queued again too early.
 */
#include "auto/bag/item_queue.h"

#include <algorithm>
#include <map>
#include <optional>

#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/reply_timeout.h"
#include "tabs/tab.h"
#include "world/Effect.h"
#include "world/TimecountDown.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
constexpr int effectMs = reply_timeout::ms;  // if the effect doesn't appear within this time, uses the item again

struct Queue {
  Ref<Item> item;
  int usesLeft = 0;
  int lastQuantity = -1;  // how many items there were at the last use; -1: none was used yet
  std::int64_t lastUse = 0;
};
struct State {
  std::optional<Queue> queue;
  std::map<int, RetryLimit> tries;  // attempts to use an item, by its template
};

// Requests name the slot, not the item. If the item has moved or is used up, its old index could
// stand for something else, so useNext then ends the queue.
bool isInItsSlot(const Ref<Item>& item) {
  const auto& bag = Char::ownChar()->bag;
  return item->index >= 0 && item->index < bag.size() && bag[item->index] == item && item->quantity > 0;
}

// False for a potion that would restore nothing.
bool isNeeded(const ItemTemplate& t) {
  const auto own = Char::ownChar();
  if (t.type == ItemType::hpPotion) return own->hp < own->maxHp;
  return t.type != ItemType::mpPotion || own->mp < own->maxMp;
}

bool isEffectItem(const ItemTemplate& t) {
  return std::ranges::any_of(Effect::templates, [&](auto& e) { return e && e->iconId == t.iconId; });
}

// Uses the item if it is time for that. False: the queue is finished.
bool useNext(Queue& q) {
  const auto& kind = *q.item->template_;
  const bool isAnswered = q.item->quantity != q.lastQuantity;
  if (!isInItsSlot(q.item)) return false;
  if (!Session_ME::isCurrentConnected() || awaited::mayChange(q.item->index)) return true;
  // With a stack of 5, lastQuantity goes from -1 to 5 at the first use. While the quantity is
  // still 5, the wait is answerMs; once it is 4, itemMs is enough. If answerMs passes without a
  // change, the next line ends the queue instead of asking again.
  if (steadyMs() < q.lastUse + (isAnswered ? ClientAutoFlow::itemMs : ClientAutoFlow::answerMs)) return true;
  if (!isAnswered || q.usesLeft <= 0 || !ClientAutoFlow::CanAutoUse(kind)) return false;
  const bool hasEffect = isEffectItem(kind);
  auto& tries = tab<State>().tries[kind.templateId];
  if (tries.next(hasEffect ? effectMs : ClientAutoFlow::itemMs, q.item->quantity) != RetryLimit::Ask) return false;
  Service::GetCurrent()->useItem(q.item->index);
  q.lastUse = steadyMs();
  q.lastQuantity = q.item->quantity;
  q.usesLeft--;
  // An item with an effect leaves the queue after one request, so the rest of its stack isn't
  // spent.
  return !hasEffect;
}

AutoStep::Result tick() {
  auto& q = tab<State>().queue;
  if (q && !useNext(*q)) q.reset();
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::ItemUse, "item use", tick);
}  // namespace

namespace ClientAutoFlow {
void QueueAutoUse(const Ref<Item>& item) {
  auto& q = tab<State>().queue;
  // Queuing the same item again changes nothing, so its count of uses and the wait for a reply go
  // on. A different item replaces the queued one.
  if (!item || item->quantity <= 0 || !CanAutoUse(*item->template_) || (q && q->item == item)) return;
  q = Queue{.item = item, .usesLeft = item->quantity};
}

bool IsItemUsePending() {
  const auto& q = tab<State>().queue;
  return q && (q->lastQuantity < 0 || q->item->quantity == q->lastQuantity);
}

void OnItemUsed(int itemTemplate) {
  auto& q = tab<State>().queue;
  if (q && q->item->template_->templateId == itemTemplate) q.reset();
}

bool CanAutoUse(const ItemTemplate& t) {
  auto& tries = tab<State>().tries;
  // An active effect or full points show that the last attempts are settled, so their record is
  // dropped and the next need starts with fresh tries.
  if (HasActiveEffect(t) || !isNeeded(t)) return tries.erase(t.templateId), false;
  const auto it = tries.find(t.templateId);
  return it == tries.end() || it->second.msLeft() == 0;
}

bool HasActiveEffect(const ItemTemplate& t) {
  return Char::ownChar()->showsEffect(t.iconId) || std::ranges::any_of(GameScr::getTimeCountdowns(), [&](auto& line) {
           return line && line->id == t.iconId && line->isActive();
         });
}
}  // namespace ClientAutoFlow
