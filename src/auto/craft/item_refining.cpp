// Repeated refining that the player starts from an item's menu: of equipment level by level, or of a gem until it gains
// a level. Sends one request, waits for its effect, then sends the next.
#include <algorithm>
#include <array>
#include <optional>

#include "auto/craft/AutoGemRefine.h"
#include "auto/craft/smith.h"
#include "game/character/auto_items.h"
#include "game/character/own_state.h"
#include "game/items/item_info.h"
#include "game/workshop/gems.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "game/workshop/upgrade_rules.h"
#include "net/Session_ME.h"
#include "platform/KavroUtil.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tabs/moments.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
constexpr int gemMs = 1800;

struct State {
  enum { endsWithCharacter };
  int level = 0, stone = 0, stoneCount = 0;  // as they were when the request was sent
  std::int64_t deadline = 0;
};

struct Price {
  int stone, stones, money;
};
constexpr std::array<Price, 9> prices{{{455, 3, 150000},
                                       {455, 5, 247500},
                                       {455, 9, 408375},
                                       {456, 4, 673819},
                                       {456, 7, 1111801},
                                       {456, 10, 2056832},
                                       {457, 5, 4010822},
                                       {457, 7, 7420021},
                                       {457, 9, 12243035}}};

// The stone for refining a beast's equipment; 0: none. Each kind has its own, and refining costs gold.
int beastStone(int itemTemplate) {
  if (itemTemplate < 397 || itemTemplate > 402) return 0;
  constexpr std::array stones{834, 836, 835};
  return stones.at(std::size_t((itemTemplate - 397) / 2));
}
Price priceOf(const Item& item, int level) {
  if (item.template_->type != ItemType::beast) return prices.at(std::size_t(level));
  return {beastStone(item.template_->templateId), level * 3 + 3, level * 2 + 10};
}

Service::Slots stacksOf(int itemTemplate) {
  std::vector<Ref<Item>> found;
  for (auto& item : Char::ownChar()->bag)
    if (item && item->template_->templateId == itemTemplate) found.push_back(item);
  return {found.begin(), found.end()};
}

void tickRefining() {
  if (getAutoRefineSlot() < 0 || !Session_ME::isCurrentConnected()) return;
  const auto item = ownItem(getAutoRefineSlot()), before = getAutoRefineItem();
  const bool isPutOn = before && before->uiKind != Item::BAG;  // the item is worn now; its slot has the one worn before
  if (!item || isPutOn) return stopAutoRefine("Đã dừng: không còn trang bị.");
  const auto& sent = tab<State>();
  const bool isSame =
      item == before && getRefineLevel(*item) == sent.level && countInBag(sent.stone) == sent.stoneCount;
  if (!isAutoRefineWaiting() || (!isSame && item->detailsLoaded)) return GameScr::refineStep(item);
  askForDetails(*item);
  if (steadyMs() >= sent.deadline) stopAutoRefine("Đã dừng: chưa nhận kết quả tinh luyện.");
}

// ---- Gems
constexpr auto levelGained = "Ngọc đã lên 1 cấp, tự luyện đã dừng.";

void tickGem() {
  if (getAutoGemSlot() < 0 || !Session_ME::isCurrentConnected()) return;
  const auto gem = ownItem(getAutoGemSlot());
  // Stop at once, because another gem may come into the slot.
  if (!gem) return stopAutoGemRefine("Đã dừng: không còn ngọc mục tiêu.");
  if (steadyMs() < getAutoGemNextTime()) return;
  if (gem->upgrade > getAutoGemStartLevel()) return stopAutoGemRefine(levelGained);
  GameScr::gemStep(gem);
}

const At moments[] = {{Moment::TabTick, "item refining", tickRefining}, {Moment::TabTick, "gem upgrade", tickGem}};
}  // namespace

void GameScr::gemStep(const Ref<Item>& gem) {
  if (awaited::is(awaited::SortedBag) || awaited::is(awaited::Work)) return;
  const int id = isInBag(gem) ? gem->template_->templateId : -1;
  if (!ItemId::isGem(id) || gem->upgrade <= 1) return stopAutoGemRefine("Đã dừng: ngọc mục tiêu không hợp lệ.");
  if (gem->upgrade > getAutoGemStartLevel()) return stopAutoGemRefine(levelGained);
  if (gem->upgrade >= highestGemLevel) return stopAutoGemRefine("Ngọc đã đạt cấp tối đa.");
  const auto fed = gemsToFeed(gem, gem->upgrade - 1);  // only gems of a lower level
  if (fed.empty()) return stopAutoGemRefine("Không còn ngọc nguyên liệu, đã dừng.");
  if (!AutoGemRefine::AllowPlayerRefining()) return;
  Service::GetCurrent()->feedGem(gem, fed);
  placeOrder({.item = gem, .materials = fed, .gem = nullptr});
  setAutoGemNextTime(steadyMs() + gemMs);
}

// ---- Equipment
std::string GameScr::refinePrice(const Item& item) {
  const int level = getRefineLevel(item);
  if (level < 0 || level >= int(prices.size())) return "";
  const bool isOfBeast = item.template_->type == ItemType::beast;
  return KavroUtil::groupDigits(priceOf(item, level).money) + (isOfBeast ? " lượng" : " yên");
}

void GameScr::refineStep(const Ref<Item>& item) {
  if (awaited::is(awaited::SortedBag) || awaited::is(awaited::Work)) return;
  if (!isInBag(item)) return stopAutoRefine("Đã dừng: không còn trang bị.");
  const int level = getRefineLevel(*item);
  if (level < 0) return stopAutoRefine("Trang bị chưa dịch chuyển.");
  if (level >= int(prices.size())) return stopAutoRefine("Trang bị đã tinh luyện tối đa.");
  const auto price = priceOf(*item, level);
  const bool isOfBeast = item->template_->type == ItemType::beast;
  if (isOfBeast && Char::ownChar()->goldBars < price.money) return stopAutoRefine("Không đủ lượng để tinh luyện.");
  if (!isOfBeast && !canPay(price.money)) return stopAutoRefine("Không đủ xu hoặc yên để tinh luyện.");
  if (price.stone == 0) return stopAutoRefine("Không xác định được thạch tinh luyện.");
  const int count = countInBag(price.stone);
  if (count < price.stones) return stopAutoRefine("Không đủ thạch để tinh luyện, đã dừng.");
  setAutoRefineWaiting(true);
  setAutoRefineItem(item);
  tab<State>() = {level, price.stone, count, steadyMs() + smith::refinedMs};
  Service::GetCurrent()->refineItem(item, stacksOf(price.stone));
  placeOrder({.item = item, .materials = {}, .gem = nullptr});  // the server says which stones are gone
}
