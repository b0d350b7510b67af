// The steps of one attempt of the automatic upgrade, at the smith's.
#include <algorithm>

#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/upgrade_run.h"
#include "base/environment.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop_goods.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "game/workshop/upgrade_rules.h"
#include "game/workshop/workshop_panels.h"
#include "panel/GameScr.h"
#include "panel/panel_state.h"
#include "platform/myReader.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace upgrade;

const Preferences& settings() { return ClientSettings::getPreferences(); }

// A Reply joins the condition that ends a wait with the text for when it doesn't come true in
// time.
const Reply shopOpened{[](auto&) { return !GameScr::shopItems(ShopId::store).empty(); },
                       "shop Gosho chưa trả dữ liệu."};
// Waits for the whole amount bought, not just one piece. If the level no longer asks for
// insurance, for example after a change of settings, the wait ends too.
const Reply insuranceBought{[](auto& s) {
                              const int kind = insuranceKind(s.target->upgrade);
                              return kind < 0 || GameScr::countInBag(insurances.at(std::size_t(kind))) >=
                                                     AutoEquipmentUpgrade::InsuranceBuyAmount(kind);
                            },
                            "mua bảo hiểm chưa đủ hàng; kiểm tra shop và tiền."};
const Reply takenOff{[](auto& s) { return !isWorn(s); }, timeoutText};

// Describes the attempt from what the run has noted, so it can be built again when the stored
// order is gone.
GameScr::Order orderOf(const Run& s) {
  return {.item = s.target, .materials = s.materials.items, .gem = nullptr, .counts = s.materials.counts};
}

// One piece in the bag is enough, because an attempt uses one. -1 also means that this level takes
// no insurance.
int missingInsurance(const Item& item) {  // the kind of insurance to buy; -1: none
  const int kind = upgrade::insuranceKind(item.upgrade);
  return kind >= 0 && !Char::hasItemInBag(upgrade::insurances.at(std::size_t(kind))) ? kind : -1;
}

// Empty if the attempt can be paid. An unknown cost counts as unaffordable. Without the xu setting
// only the yên are compared, and a careful upgrade needs lượng on top.
std::string missingMoney(const Item& item) {
  const auto own = Char::ownChar();
  const bool usesXu = settings().UpgradeUseXu;
  const auto kind = GameScr::upgradeKind(item);
  const auto cost = kind ? GameScr::tableEntry(kind->costs, item.upgrade) : std::nullopt;
  if (!cost || (usesXu ? !GameScr::canPay(*cost) : own->yen < *cost))
    return usesXu ? "thiếu yên/xu để nâng." : "thiếu yên; tích Dùng xu nếu muốn bù phần còn thiếu bằng xu.";
  const auto gold = GameScr::tableEntry(GameScr::carefulUpgradeGold, item.upgrade);
  if (!settings().UpgradeCareful || (gold && own->goldBars >= *gold)) return "";
  return text("nâng cẩn thận cần thêm ", gold ? text(*gold) : "đủ", " lượng.");
}
}  // namespace

namespace upgrade {
const Reply result{[](auto&) { return false; }, timeoutText};  // never true: TakeResult() ends this wait

// Returns the reason why no attempt can be made, or an empty text.
std::string obstacle(const Run& s) {
  // Keep one slot free for the item in the panel, which returns to the bag.
  const int freeSlots = Char::countFreeBagSlots() - (isInPanel(s) ? 1 : 0);
  if (const int kind = missingInsurance(*s.target); kind >= 0) {
    // Bit `kind` allows buying that kind: a setting of 5 allows kinds 0 and 2.
    if ((settings().UpgradeBuyInsurance >> kind & 1) == 0) return "thiếu bảo hiểm đã chọn; không nâng thiếu bảo hiểm.";
    const auto insurance = ItemTemplates::getTemplate(insurances.at(std::size_t(kind)));
    const int amount = AutoEquipmentUpgrade::InsuranceBuyAmount(kind);
    // A stackable insurance needs 3 free slots, any other one slot per piece and 2 more, so 7 for
    // 5 pieces. An unknown template counts as not stackable.
    if (freeSlots < (insurance && insurance->isStackable ? 3 : amount + 2))
      return text("không đủ ô để mua ", amount, " bảo hiểm và chuẩn bị nguyên liệu.");
  }
  return isWorn(s) && freeSlots < 1 ? "không còn ô để tháo đồ." : missingMoney(*s.target);
}

bool needsInsurance(const Run& s) { return missingInsurance(*s.target) >= 0; }

// Call only while needsInsurance() is true: a kind of -1 makes at() throw. If the shop's goods
// aren't loaded, this call just opens the shop, and another call has to buy.
void buyInsurance(Run& s) {
  const int kind = missingInsurance(*s.target), insurance = insurances.at(std::size_t(kind));
  if (GameScr::shopItems(ShopId::store).empty()) {
    Service::GetCurrent()->openUI(ShopId::store);
    return awaitReply(s, shopOpened);
  }
  const auto offer = GameScr::shopItemByTemplate(ShopId::store, insurance);
  if (!offer) return failRun(s, text("shop Gosho không có bảo hiểm ID ", insurance));
  Service::GetCurrent()->buyItem(ShopId::store, offer->index, AutoEquipmentUpgrade::InsuranceBuyAmount(kind));
  awaitReply(s, insuranceBought);
}

// The target must be worn, and obstacle() checks that the bag has a slot for it.
void takeOff(Run& s) {
  Service::GetCurrent()->itemBodyToBag(s.bodySlot);
  awaitReply(s, takenOff);
}

// Chooses the materials anew from the present bag and notes them in the run, where isPanelFilled()
// and send() read them.
void fillPanel(Run& s) {
  const auto materials = materialsFor(*s.target);
  if (!materials) return failRun(s, "không đủ đá cho lượt nâng.");
  // Kept for the request, so that a change of the setting after this can't make it differ from the
  // panel.
  s.isCareful = settings().UpgradeCareful;
  s.bagIndex = s.target->index;
  s.materials = *materials;
  if (!isInPanel(s)) GameScr::openShop(s.isCareful ? ShopId::carefulUpgrade : ShopId::upgrade);
  GameScr::setIsUpgradeWithGold(s.isCareful);
  GameScr::putIntoCell(GameScr::upgradeTarget, s.target);
  for (int i = 0; i < materials->items.size(); i++) GameScr::putInto(GameScr::upgradeSlots, i, materials->items[i]);
  GameScr::setPanelTab(0);
  GameScr::instance()->left = GameScr::instance()->center = nullptr;
}

// Compares the panel with the noted materials, and each stack with the number to be taken from it,
// since a stack may have shrunk. It is false without materials, as after TakeResult() has cleared
// them.
bool isPanelFilled(const Run& s) {
  const auto slots = GameScr::getUpgradeSlots();
  const auto& [items, counts] = s.materials;
  for (int i = 0; i < items.size(); i++)
    if (i >= slots.size() || !(slots[i] == items[i]) || items[i]->quantity < counts[i]) return false;
  return isInPanel(s) && !items.empty();
}

// The counts go along because a stack may be used in part. The order is stored so that
// TakeResult() can tell whose reply arrives.
void send(Run& s) {
  Service::GetCurrent()->upgradeItem(s.target, s.materials.items, s.isCareful, s.materials.counts);
  GameScr::placeOrderInBackground(orderOf(s));
  awaitReply(s, result);
}
}  // namespace upgrade

bool AutoEquipmentUpgrade::TakeResult(int result, myReader& in) {
  auto& s = run();
  // Compares addresses, so the wait must have been started with this very object. Returning here
  // leaves the reader untouched for whoever handles the reply instead.
  if (s.awaited != &upgrade::result || (result != 0 && result != 1)) return false;
  const auto order = GameScr::endOrder();
  const bool isOwn = order && order->item == s.target;
  if (order && order->item && !isOwn) {  // the reply is for the player's request
    // endOrder() has taken the player's order out, so it is put back.
    GameScr::placeOrderInBackground(*order);
    return false;
  }
  // Read only once the reply is known to be for this run, because reading moves the reader on.
  const int level = in.readUnsignedByte();
  // If a later request has replaced the stored order, use up the materials that this attempt has noted.
  GameScr::useUp(isOwn ? *order : orderOf(s));
  s.materials = {};
  GameScr::applyWorkResult(*s.target, level);
  InfoMe::showSystemMessage(
      text(result == 1 ? "Nâng thành công: " : "Nâng thất bại: ", s.target->template_->name, " +", level));
  // Ends the wait by hand, as the condition of `result` is never true.
  s.awaited = nullptr;
  s.deadline = steadyMs() + stuckMs;
  // The setting is in seconds: 5 gives 5000 ms, and a negative one counts as 0. An item that has
  // reached its target gets no delay.
  if (isWanted(*s.target)) s.nextAt = steadyMs() + std::max(0, settings().UpgradeDelay) * std::int64_t{1000};
  return true;
}
