// The requests of Service that look into items, monsters or characters. All others are in requests/service_*.cpp.
#include <algorithm>
#include <initializer_list>

#include "requests/request.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

using namespace request;

namespace {
// The slot of an item in the bag. Drops the request if there is no item.
auto indexOf(const Ref<Item>& item) {
  return [&item](myWriter& w) { bagSlot{item->index}(w); };
}
// The slots of several items in the bag. Null entries are skipped.
auto indexes(const Array<Ref<Item>>& items) {
  return [&items](myWriter& w) {
    for (auto& item : items)
      if (item) bagSlot{item->index}(w);
  };
}

bool isOf(const Ref<Item>& item, std::initializer_list<int> templates) {
  return item && std::find(templates.begin(), templates.end(), item->template_->templateId) != templates.end();
}
// The bag slots of the items that have one of these templates. Other items are skipped.
auto indexesOf(const Array<Ref<Item>>& slots, std::initializer_list<int> templates) {
  return [&slots, templates](myWriter& w) {
    for (auto& item : slots)
      if (isOf(item, templates)) bagSlot{item->index}(w);
  };
}

auto stonesWithCounts(const Array<Ref<Item>>& stones, const Array<int>& counts) {
  return [&](myWriter& w) {
    for (int i = 0; i < stones.size(); i++) {
      if (!stones[i]) continue;
      bagSlot{stones[i]->index}(w);
      if (!counts.empty()) w.writeByte(counts[i]);
    }
  };
}

// An item can't be used again before the server has replied. Potions can, because the character may be about to die.
auto usedSlot(int slot) {
  return [=](myWriter& w) {
    const auto& bag = Char::ownChar()->bag;
    const auto item = slot >= 0 && slot < bag.size() ? bag[slot] : nullptr;
    const int type = item ? item->template_->type : -1;
    const bool isPotion = type == ItemType::hpPotion || type == ItemType::mpPotion;
    isPotion ? bagSlot{slot}(w) : changedSlot{slot}(w);
  };
}

// The ids of the monsters. If the list has an empty Ref, the request is dropped.
auto ids(const MyVector<Mob>& mobs) {
  return [&mobs](myWriter& w) {
    for (auto& mob : mobs) w.writeByte(mob->mobId);
  };
}
auto ids(const MyVector<Char>& chars) {
  return [&chars](myWriter& w) {
    for (auto& c : chars) w.writeInt(c->charId);
  };
}
auto idsOrNone(const MyVector<Char>& chars) {
  return [&chars](myWriter& w) {
    for (auto& c : chars) w.writeInt(c ? c->charId : -1);
  };
}
}  // namespace

// ---- Items
void Service::useItem(int bagIndex) { send(Cmd::UseItem, usedSlot(bagIndex)); }
void Service::useItemChoice(int bagIndex, int choice) { send(Cmd::UseItemChoice, usedSlot(bagIndex), i8(choice)); }

void Service::sellOnStall(const Ref<Item>& item, int price) {
  send(Cmd::SellOnStall, changedSlot(item->index), i32(price));
}
void Service::lockTradeOffer(int xu, const Slots& offer) {
  const auto count = std::count_if(offer.begin(), offer.end(), [](auto& item) { return bool(item); });
  send(Cmd::TradeOffer, i32(xu), i8(count), indexes(offer));
}
void Service::distributeToClan(const Slots& items) { send(Cmd::GiveToClan, indexes(items)); }

void Service::refineStonesXu(const Slots& stones) { send(Cmd::RefineForXu, indexes(stones)); }
void Service::refineStonesYen(const Slots& stones) { send(Cmd::RefineForYen, indexes(stones)); }
void Service::refineHighStones(const Slots& stones) {
  send(Cmd::RefineHighStones, [&](myWriter& w) {
    const auto main = std::find_if(stones.begin(), stones.end(), [](auto& item) { return isOf(item, {10, 11}); });
    if (main != stones.end()) bagSlot{(*main)->index}(w);
    indexesOf(stones, {455, 456})(w);
  });
}

void Service::upgradeItem(const Ref<Item>& item, const Slots& stones, bool insurance, const Array<int>& counts) {
  constexpr int withCounts = -1;  // tells the server that each stone is followed by a count
  send(Cmd::Upgrade, flag(insurance), indexOf(item), when(!counts.empty(), i8(withCounts)),
       stonesWithCounts(stones, counts));
}
void Service::splitItem(const Ref<Item>& item) { send(Cmd::Split, indexOf(item)); }
void Service::refineItem(const Ref<Item>& item, const Slots& materials) {
  send(Cmd::Enhance, indexOf(item), indexesOf(materials, {834, 835, 836, 455, 456, 457}));
}
void Service::transferEquipment(const Ref<Item>& item, const Slots& crystals) {
  send(Cmd::Transfer, indexOf(item), indexesOf(crystals, {ItemId::transferCrystal}));
}

void Service::setGem(const Ref<Item>& gem, const Ref<Item>& item, const Slots& stones) {
  send(Cmd::Gems, i8(0), indexOf(item), indexOf(gem), indexes(stones));
}
void Service::feedGem(const Ref<Item>& gem, const Slots& others) {
  send(Cmd::Gems, i8(1), indexOf(gem), indexes(others));
}
void Service::cutGem(const Ref<Item>& gem) { send(Cmd::Gems, i8(2), indexOf(gem)); }
void Service::removeGems(const Ref<Item>& item) { send(Cmd::Gems, i8(3), indexOf(item)); }

// ---- Monsters and characters
void Service::sendAttack(const MyVector<Mob>& mobs, const MyVector<Char>& chars, int focus) {
  if (focus == 0 || (mobs.isEmpty() && chars.isEmpty())) return;
  if (mobs.isEmpty()) return send(Cmd::AttackPlayers, ids(chars));
  if (chars.isEmpty()) return send(Cmd::AttackMobs, ids(mobs));
  if (focus == 1 || focus == 2)
    send(focus == 1 ? Cmd::AttackBoth : Cmd::AttackBothAtPlayer, i8(mobs.size()), ids(mobs), idsOrNone(chars));
}
void Service::useSkillOnSelf() {
  send(Cmd::SkillOnSelf, [](myWriter& w) { w.writeByte(Char::ownChar()->dir); });
}
void Service::requestCharsInfo(const MyVector<Char>& chars) { send(Cmd::PlayerPlaces, i8(chars.size()), ids(chars)); }
