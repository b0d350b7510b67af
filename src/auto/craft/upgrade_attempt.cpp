// One attempt of the automatic upgrade, at the smith's.
#include <algorithm>

#include "app/ClientSettings.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/upgrade_run.h"
#include "auto/steps/StepBeside.h"
#include "base/environment.h"
#include "base/text.h"
#include "game/character/game_data.h"
#include "game/character/own_state.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/screen/GameScr.h"
#include "game/shop/open_shop.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "game/workshop/upgrade_rules.h"
#include "platform/myReader.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/Npc.h"
#include "world/kinds.h"

namespace {
using namespace upgrade;

const Preferences& wanted() { return ClientSettings::getPreferences(); }
std::int64_t now() { return steadyMs(); }

bool stepToSmith(Run& s) {
  const auto npc = Char::findNearestNpc(NpcId::smith);
  if (npc && StepBeside(npc->x, npc->y, reach)) return true;
  if (!npc) s.phase = Phase::Travel;
  s.nextAt = now() + stepMs;
  return false;
}

void buyInsurance(Run& s, int kind) {
  const int itemTemplate = upgrade::insurances.at(std::size_t(kind));
  s.shopping = itemTemplate;
  s.deadline = now() + answerMs;
  if (GameScr::shopItems(ShopId::store).empty()) {
    s.wantedCount = 0;
    return Service::GetCurrent()->openUI(ShopId::store);
  }
  const auto offer = GameScr::offerOf(ShopId::store, itemTemplate);
  if (!offer) return stop(s, text("shop Gosho không có bảo hiểm ID ", itemTemplate));
  const int amount = AutoEquipmentUpgrade::InsuranceBuyAmount(kind);
  s.wantedCount = GameScr::countInBag(itemTemplate) + amount;
  Service::GetCurrent()->buyItem(ShopId::store, offer->index, amount);
}

void stage(Run& s, const upgrade::Materials& materials) {
  s.isCareful = wanted().UpgradeCareful;
  s.bagIndex = s.target->index;
  s.materials = materials;
  if (!isShown(s)) GameScr::openShop(s.isCareful ? ShopId::carefulUpgrade : ShopId::upgrade);
  GameScr::setIsUpgradeWithGold(s.isCareful);
  GameScr::putAlone(GameScr::upgradeTarget, s.target);
  for (int i = 0; i < materials.items.size(); i++) GameScr::putInto(GameScr::upgradeSlots, i, materials.items[i]);
  GameScr::setPanelTab(0);
  GameScr::instance()->left = GameScr::instance()->center = nullptr;
  enter(s, Phase::Staged, answerMs);
}

bool isStillStaged(const Run& s) {
  const auto slots = GameScr::getUpgradeSlots();
  const auto& [items, counts] = s.materials;
  for (int i = 0; i < items.size(); i++)
    if (i >= slots.size() || !(slots[i] == items[i]) || items[i]->quantity < counts[i]) return false;
  return isShown(s);
}

GameScr::Order orderOf(const Run& s) {
  return {.item = s.target, .materials = s.materials.items, .gem = nullptr, .counts = s.materials.counts};
}

int missingInsurance(const Item& item) {  // its kind; -1: none
  const int kind = upgrade::insuranceKind(item.upgrade);
  return kind >= 0 && !Char::hasItemInBag(upgrade::insurances.at(std::size_t(kind))) ? kind : -1;
}

std::string missingMoney(const Item& item) {
  const auto own = Char::ownChar();
  const bool usesXu = wanted().UpgradeUseXu;
  const auto kind = GameScr::upgradeKind(item);
  const auto cost = kind ? GameScr::entryOf(kind->costs, item.upgrade) : std::nullopt;
  if (!cost || (usesXu ? !GameScr::canPay(*cost) : own->yen < *cost))
    return usesXu ? "thiếu yên/xu để nâng." : "thiếu yên; tích Dùng xu nếu muốn bù phần còn thiếu bằng xu.";
  const auto gold = GameScr::entryOf(GameScr::carefulUpgradeGold, item.upgrade);
  if (!wanted().UpgradeCareful || (gold && own->goldBars >= *gold)) return "";
  return text("nâng cẩn thận cần thêm ", gold ? text(*gold) : "đủ", " lượng.");
}
}  // namespace

namespace upgrade {
std::string obstacle(const Run& s) {
  if (const int kind = missingInsurance(*s.target); kind >= 0) {
    if ((wanted().UpgradeBuyInsurance >> kind & 1) == 0) return "thiếu bảo hiểm đã chọn; không nâng thiếu bảo hiểm.";
    const auto insurance = ItemTemplates::getTemplate(upgrade::insurances.at(std::size_t(kind)));
    const int amount = AutoEquipmentUpgrade::InsuranceBuyAmount(kind);
    if (freeSlots(s) < (insurance && insurance->isStackable ? 3 : amount + 2))
      return text("không đủ ô để mua ", amount, " bảo hiểm và chuẩn bị nguyên liệu.");
  }
  return isWorn(s) && freeSlots(s) < 1 ? "không còn ô để tháo đồ." : missingMoney(*s.target);
}

bool awaitGoods(Run& s) {
  if (s.shopping < 0) return false;
  const bool isThere = s.wantedCount == 0 ? !GameScr::shopItems(ShopId::store).empty()
                                          : GameScr::countInBag(s.shopping) >= s.wantedCount;
  if (isThere) {
    s.shopping = -1;
    s.deadline = now() + phaseMs;
  } else if (now() >= s.deadline) {
    stop(s, s.wantedCount == 0 ? "shop Gosho chưa trả dữ liệu." : "mua bảo hiểm chưa đủ hàng; kiểm tra shop và tiền.");
  }
  return !isThere;
}

void prepare(Run& s) {
  if (s.mustFinish || !upgrade::isWanted(*s.target)) return enter(s, Phase::Restore, answerMs);
  const auto next = upgrade::stonesFor(*s.target, s.target->upgrade, upgrade::stonesInBag());
  if (!next) return enter(s, Phase::Restore, answerMs);
  if (awaited::is(awaited::Work)) return void(s.deadline = now() + phaseMs);
  if (!stepToSmith(s)) return;
  if (const auto why = obstacle(s); !why.empty()) return leave(s, why);
  if (const int kind = missingInsurance(*s.target); kind >= 0) return buyInsurance(s, kind);
  if (isWorn(s)) {
    Service::GetCurrent()->itemBodyToBag(s.bodySlot);
    return enter(s, Phase::TakeOff, answerMs);
  }
  if (const auto materials = upgrade::materialsFor(*s.target)) stage(s, *materials);
  else stop(s, "không đủ đá cho lượt nâng.");
}

void waitForTakeOff(Run& s) {
  if (isWorn(s)) return;
  s.bagIndex = s.target->index;
  s.mustFinish ? enter(s, Phase::Restore, answerMs) : enter(s, Phase::Prepare, phaseMs);
}

void send(Run& s) {
  if (!isStillStaged(s)) {
    if (isShown(s)) GameScr::closeAllPanels();
    return enter(s, Phase::Prepare, phaseMs);
  }
  Service::GetCurrent()->upgradeItem(s.target, s.materials.items, s.isCareful, s.materials.counts);
  GameScr::placeSilentOrder(orderOf(s));
  enter(s, Phase::Result, answerMs);
}

}  // namespace upgrade

bool AutoEquipmentUpgrade::TakeResult(int result, myReader& in) {
  auto& s = run();
  if (s.phase != Phase::Result || (result != 0 && result != 1)) return false;
  const auto order = GameScr::takeOrder();
  const bool isOwn = order && order->item == s.target;
  if (order && order->item && !isOwn) {  // the player's has come between
    GameScr::placeSilentOrder(*order);
    return false;
  }
  const int level = in.readUnsignedByte();
  GameScr::useUp(isOwn ? *order : orderOf(s));  // an alert has made the order forgotten
  s.materials = {};
  GameScr::noteWork(*s.target, level);
  InfoMe::showSystemMessage(
      text(result == 1 ? "Nâng thành công: " : "Nâng thất bại: ", s.target->template_->name, " +", level));
  if (s.mustFinish) return enter(s, Phase::Restore, answerMs), true;
  enter(s, Phase::Prepare, phaseMs);
  if (upgrade::isWanted(*s.target)) s.nextAt = now() + std::max(0, wanted().UpgradeDelay) * std::int64_t{1000};
  return true;
}
