// The bag and the chest. Their slots must always match what the client shows.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

using Slots = std::vector<Item>;

// Returns the index of the first empty slot, or -1 when there is none. An item that converts to
// false counts as empty, which is what a slot becomes when it is set to {}.
int freeSlot(const Slots& slots) {
  const auto slot = std::find_if(slots.begin(), slots.end(), [](const Item& item) { return !item; });
  return slot == slots.end() ? -1 : int(slot - slots.begin());
}

// Finds the first slot that can take the whole item, or -1. An item is not spread over several
// stacks: with 29990 in a slot, 10 more fit, but 11 need another slot.
int stackFor(const Game& game, const Slots& slots, const Item& item) {
  if (!game.content.item(item.kind).stacks()) return -1;
  const auto slot = std::find_if(slots.begin(), slots.end(), [&](const Item& there) {
    return there.kind == item.kind && there.locked == item.locked && there.count + item.count <= 30000;
  });
  return slot == slots.end() ? -1 : int(slot - slots.begin());
}

// Merges stacks of the same kind, but never locked with unlocked items, then closes the gaps. The client sorts its own
// copy of the slots in the same way.
void sortSlots(const Game& game, Slots& slots) {
  // Each slot takes in the matching stacks behind it, so A2 B1 A3 becomes A5 B1 and an empty slot.
  // Slots emptied this way are skipped when the outer loop reaches them, before their kind is
  // looked up.
  for (std::size_t i = 0; i < slots.size(); i++) {
    for (std::size_t k = i + 1; slots[i] && game.content.item(slots[i].kind).stacks() && k < slots.size(); k++) {
      if (slots[k].kind != slots[i].kind || slots[k].locked != slots[i].locked) continue;
      slots[i].count += slots[k].count;
      slots[k] = {};
    }
  }
  // The partition has to be stable: the items keep their order, so both sides end up with the same
  // item in the same slot.
  std::stable_partition(slots.begin(), slots.end(), [](const Item& item) { return bool(item); });
}

void onSortBag(Game& game, Player& player, Reader&) {
  sortSlots(game, player.self.bag);
  player.session.send(Out(Cmd::SortBag));
}

void onSortBox(Game& game, Player& player, Reader&) {
  sortSlots(game, player.self.box);
  player.session.send(Out(Cmd::SortBox));
}

// Moves a whole stack from one list to the other. The two lists must be different, because within
// one list a stack could be merged with itself and then cleared.
void move(const Game& game, Player& player, Slots& from, Slots& to, int slot, Cmd reply) {
  // The slot was read as an unsigned byte, so only the upper bound needs a check. A slot out of
  // range or empty gets no reply.
  if (slot >= int(from.size()) || !from[std::size_t(slot)]) return;
  Item& item = from[std::size_t(slot)];
  const int stack = stackFor(game, to, item), target = stack >= 0 ? stack : freeSlot(to);
  if (target < 0) return alert(player.session, "Không đủ chỗ trống");
  Item& there = to[std::size_t(target)];
  // Merging changes only the count, so the stack that was there keeps its other fields. A free
  // slot gets the full item.
  if (stack >= 0) there.count += item.count;
  else there = item;
  // The old slot may be cleared only now, because item refers to it and was still read above.
  item = {};
  player.session.send(Out(reply).u8(slot).u8(target));
}

void onBagToBox(Game& game, Player& player, Reader& in) {
  move(game, player, player.self.bag, player.self.box, in.u8(), Cmd::BagToBox);
}

void onBoxToBag(Game& game, Player& player, Reader& in) {
  move(game, player, player.self.box, player.self.bag, in.u8(), Cmd::BoxToBag);
}

// Moves xu between the player and the chest. The client changes both amounts by itself, so the reply has only what was
// moved.
void moveXu(Player& player, int amount, int& from, int& to, Cmd reply) {
  // The room left is found by subtraction, since to + amount could overflow an int. Amounts below
  // 1 are refused first, as a negative one would move money the other way.
  if (amount < 1 || amount > from || amount > mostMoney - to) return alert(player.session, "Số xu không hợp lệ");
  from -= amount;
  to += amount;
  player.session.send(Out(reply).s32(amount));
}

void onDeposit(Game&, Player& player, Reader& in) {
  moveXu(player, in.s32(), player.self.xu, player.self.storedXu, Cmd::XuToBox);
}

// The same transfer as a deposit with the two amounts swapped, so the limit now applies to what
// the player carries.
void onWithdraw(Game&, Player& player, Reader& in) {
  moveXu(player, in.s32(), player.self.storedXu, player.self.xu, Cmd::XuFromBox);
}

// Overwrites the slot without looking at what is in it, so callers must pass a free one. An index
// outside the bag, -1 included, makes at() throw.
void putNew(const Game& game, Player& player, int slot, const Item& item) {
  player.self.bag.at(std::size_t(slot)) = item;
  Out out(Cmd::NewItem);
  out.u8(slot).s16(item.kind).flag(item.locked);
  // The upgrade is written only for some kinds, so the fields after it move by one byte. Whoever
  // reads the message has to make the same distinction.
  if (game.content.item(item.kind).showsUpgrade()) out.s8(item.upgrade);
  player.session.send(out.flag(false).u16(item.count));
}

void onSplit(Game& game, Player& player, Reader& in) {
  const int slot = in.u8(), count = in.s32(), target = freeBagSlot(player);
  const Item* item = bagItem(player, slot);
  // At least one item must stay behind. A stack of 10 can give away 1 to 9; for 10 the request is
  // ignored.
  if (!item || count < 1 || count >= item->count) return;
  if (target < 0) return alert(player.session, "Hành trang không đủ chỗ trống");
  Item part = *item;
  part.count = count;
  takeFromBag(player, slot, count);
  // The part goes straight into the free slot. Calling give here could put it back on the stack it
  // was just taken from.
  putNew(game, player, target, part);
}

const InGameHandlers rows{{Cmd::SortBag, onSortBag},   {Cmd::SortBox, onSortBox}, {Cmd::BagToBox, onBagToBox},
                          {Cmd::BoxToBag, onBoxToBag}, {Cmd::XuToBox, onDeposit}, {Cmd::XuFromBox, onWithdraw},
                          {Cmd::SplitStack, onSplit}};

}  // namespace

// Returns a pointer into the bag itself, so changes made through it change the bag. It is null for
// an empty slot as well as for a bad index, and after a sort it may point to a different item.
Item* bagItem(Player& player, int slot) {
  if (slot < 0 || slot >= int(player.self.bag.size())) return nullptr;
  Item& item = player.self.bag[std::size_t(slot)];
  return item ? &item : nullptr;
}

int freeBagSlot(const Player& player) { return freeSlot(player.self.bag); }

int countFreeSlots(const Player& player) {
  const Slots& bag = player.self.bag;
  return int(std::count_if(bag.begin(), bag.end(), [](const Item& slot) { return !slot; }));
}

// Makes the same two searches as give, so the answer holds for give as long as the bag doesn't
// change in between. A full bag still has room if a stack can take the item.
bool hasRoom(const Game& game, const Player& player, const Item& item) {
  return stackFor(game, player.self.bag, item) >= 0 || freeBagSlot(player) >= 0;
}

// Tries a stack first and then a free slot. If both fail it returns false with nothing changed or
// sent, so the caller can still keep the item.
bool give(Game& game, Player& player, const Item& item) {
  Slots& bag = player.self.bag;
  const int stack = stackFor(game, bag, item), slot = stack >= 0 ? stack : freeSlot(bag);
  if (slot < 0) return false;
  if (stack >= 0) {
    bag[std::size_t(slot)].count += item.count;
    player.session.send(Out(Cmd::MoreOfItem).u8(slot).s16(item.count));
    return true;
  }
  Item added = item;
  // A gem in a new slot has an upgrade of at least 1: 0 becomes 1, while 5 stays 5. Only the copy
  // is changed, not the caller's item.
  if (game.content.item(item.kind).type == Gem) added.upgrade = std::max(1, added.upgrade);
  putNew(game, player, slot, added);
  return true;
}

// Clears the slot when nothing is left, so taking 5 from a stack of 5 makes it free again. The
// slot must exist, or at() throws.
void takeFromBag(Player& player, int slot, int count) {
  Item& item = player.self.bag.at(std::size_t(slot));
  item.count -= count;
  if (item.count < 1) item = {};
  player.session.send(Out(Cmd::ItemUsed).u8(slot).s16(count));
}

void sendBox(const Game& game, Player& player) {
  Out out(Cmd::Box);
  out.s32(player.self.storedXu).u8(int(player.self.box.size()));
  for (const Item& item : player.self.box) {
    out.s16(item.kind);
    // An empty slot is sent as its kind alone. It can't be left out, because the position in the
    // list is what tells the slot number.
    if (!item) continue;
    out.flag(item.locked);
    if (game.content.item(item.kind).hasUpgrade() && game.content.item(item.kind).type != Mount) out.s8(item.upgrade);
    out.flag(false).s16(item.count);
  }
  player.session.send(out);
}

}  // namespace practice
