#include "app/GameCanvas.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/AutoGemRefine.h"
#include "platform/mResources.h"
#include "requests/request.h"
#include "world/ItemTemplate.h"

using namespace request;

namespace {
constexpr int closing = 65;  // closes a purchase of the automatic steps
constexpr int counted = -1;  // before stones that come with their counts
constexpr int transferCrystal = 454, crystalsForTransfer = 20;

void showWait() { GameCanvas::startWaitDlgNoCancel(); }

bool isOf(const Ref<Item>& item, std::initializer_list<int> templates) {
  return item && std::find(templates.begin(), templates.end(), item->template_->templateId) != templates.end();
}

// The bag indexes of the staged items that a machine takes.
auto indexesOf(const Array<Ref<Item>>& slots, std::initializer_list<int> templates) {
  return [&slots, templates](myWriter& w) {
    for (auto& item : slots)
      if (isOf(item, templates)) w.writeByte(item->index);
  };
}

auto stonesWithCounts(const Array<Ref<Item>>& stones, const Array<int>& counts) {
  return [&](myWriter& w) {
    for (int i = 0; i < stones.size(); i++) {
      if (!stones[i]) continue;
      w.writeByte(stones[i]->index);
      if (!counts.empty()) w.writeByte(counts[i]);
    }
  };
}
}  // namespace

void Service::buyItem(int shop, int index, int quantity, bool silent, bool extra) {
  if (!silent) showWait();
  send(13, i8(shop), i8(index), when(quantity >= 2 || extra, i16(quantity)), when(extra, i8(closing)));
}
void Service::sellItem(int bagIndex, int quantity) {
  showWait();
  sellItemSilent(bagIndex, quantity);
}
void Service::sellItemSilent(int bagIndex, int quantity) { send(14, i8(bagIndex), when(quantity >= 2, i16(quantity))); }
void Service::sellOnStall(const Ref<Item>& item, int price) { send(102, indexOf(item), i32(price)); }
void Service::requestStallEntry(int listing) { send(104, i32(listing)); }
void Service::buyStallEntry(int listing) { send(105, i32(listing)); }

void Service::refineStonesXu(const Slots& stones, bool silent) {
  if (!silent) showWait();
  send(19, indexes(stones));
}
void Service::refineStonesYen(const Slots& stones, bool silent) {
  if (!silent) showWait();
  send(20, indexes(stones));
}
void Service::refineHighStones(const Slots& stones) {
  showWait();
  send(110, [&](myWriter& w) {
    const auto main = std::find_if(stones.begin(), stones.end(), [](auto& item) { return isOf(item, {10, 11}); });
    if (main != stones.end()) w.writeByte((*main)->index);
    indexesOf(stones, {455, 456})(w);
  });
}

void Service::upgradeItem(const Ref<Item>& item, const Slots& stones, bool insurance, bool silent,
                          const Array<int>& counts) {
  if (!silent && AutoEquipmentUpgrade::IsPanelStaged()) return;
  if (!silent) showWait();
  send(21, flag(insurance), indexOf(item), when(!counts.empty(), i8(counted)), stonesWithCounts(stones, counts));
}
void Service::splitItem(const Ref<Item>& item) {
  showWait();
  send(22, indexOf(item));
}
void Service::refineItem(const Ref<Item>& item, const Slots& materials) {
  showWait();
  send(111, indexOf(item), indexesOf(materials, {834, 835, 836, 455, 456, 457}));
}
void Service::transferEquipment(const Ref<Item>& item, const Slots& crystals) {
  if (!item) return;
  int count = 0;
  for (auto& crystal : crystals)
    if (isOf(crystal, {transferCrystal})) count += crystal->quantity;
  if (count < crystalsForTransfer) return GameCanvas::startOKDlg(mResources::twentyTransferCrystals);
  showWait();
  send(112, indexOf(item), indexesOf(crystals, {transferCrystal}));
}

void Service::refineGem(int mode, const Ref<Item>& target, const Ref<Item>& gem, const Slots& materials,
                        bool interactive) {
  enum { Socket, Refine, Cut, Remove };
  if (interactive && mode == Refine && !AutoGemRefine::MakeWay()) return;
  if (interactive && mode != Remove) showWait();
  send(124, i8(mode), [&](myWriter& w) {
    if (mode == Socket) w.writeByte(target->index);
    if (mode >= Socket && mode <= Remove) w.writeByte(gem->index);
    if (mode == Socket || mode == Refine) indexes(materials)(w);
  });
}
void Service::transformItem(int bagIndex1, int bagIndex2, int bagIndex3) {
  send(-28, i8(-88), i8(bagIndex1), i8(bagIndex2), i8(bagIndex3));
}
