#include "requests/request.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

using namespace request;

namespace {
constexpr int automatic = 65;   // marks a purchase by AutoPurchase
constexpr int withCounts = -1;  // tells the server that each stone is followed by a count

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
}  // namespace

void Service::buyItem(int shop, int index, int quantity, bool isAutomatic) {
  send(Cmd::Buy, i8(shop), i8(index), when(quantity >= 2 || isAutomatic, i16(quantity)),
       when(isAutomatic, i8(automatic)));
}
void Service::sellItem(int bagIndex, int quantity) {
  send(Cmd::Sell, changedSlot(bagIndex), when(quantity >= 2, i16(quantity)));
}
void Service::sellOnStall(const Ref<Item>& item, int price) {
  send(Cmd::SellOnStall, changedSlot(item->index), i32(price));
}
void Service::requestStallEntry(int listing) { send(Cmd::StallEntry, i32(listing)); }
void Service::buyStallEntry(int listing) { send(Cmd::BuyStallEntry, i32(listing)); }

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
void Service::transformItem(int bagIndex1, int bagIndex2, int bagIndex3) {
  send(Cmd::Transform, bagSlot(bagIndex1), bagSlot(bagIndex2), bagSlot(bagIndex3));
}
