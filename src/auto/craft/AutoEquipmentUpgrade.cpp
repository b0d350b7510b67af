#include "auto/craft/AutoEquipmentUpgrade.h"

#include <algorithm>

#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/bag/auto_sell.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/craft/upgrade_run.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/steps/MoveNextTo.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "base/hook.h"
#include "base/text.h"
#include "game/workshop/order.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "game/workshop/upgrade_rules.h"
#include "game/workshop/workshop_panels.h"
#include "map/route.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Key.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/vetoes.h"

namespace {
using namespace upgrade;
constexpr int missingMs = 5000;
constexpr int upgradeLevels = 16;  // entries of the table of chances that the server sends

const Preferences& settings() { return ClientSettings::getPreferences(); }
std::int64_t now() { return steadyMs(); }
bool isOn() { return settings().AutoUpgradeEnabled && Handle::GetCurrentAuto(); }

// ---- Finding the target again
bool isSameKind(const Run& s, const Ref<Item>& item) {
  return item && item->template_->templateId == s.target->template_->templateId;
}

// Finds the target again after the server has sent the bag or the character anew, which replaces all item objects.
Ref<Item> findAgain(const Run& s) {
  if (const auto worn = wornAt(s.bodySlot); isSameKind(s, worn)) return worn;
  const auto& bag = Char::ownChar()->bag;
  if (s.bagIndex >= 0 && s.bagIndex < bag.size() && isSameKind(s, bag[s.bagIndex])) return bag[s.bagIndex];
  Ref<Item> found;
  for (auto& item : bag) {
    if (!isSameKind(s, item) || item->upgrade != s.target->upgrade) continue;
    if (found) return nullptr;  // several items are alike, and any of them could be the target
    found = item;
  }
  return found;
}

// Looks up the stones in the new bag, for an attempt that still awaits its reply.
void findStonesAgain(Run& s) {
  const auto& bag = Char::ownChar()->bag;
  for (auto& stone : s.materials.items) {
    const auto there = stone && stone->index < bag.size() ? bag[stone->index] : nullptr;
    const bool isSame = there && there->template_ == stone->template_ && there->quantity == stone->quantity;
    stone = isSame ? there : nullptr;
  }
  GameScr::placeOrderInBackground({.item = s.target, .materials = s.materials.items, .gem = nullptr});
}

// ---- Beginning and ending
void say(const std::string& text) { InfoMe::showSystemMessage(text); }

// Closes the upgrade panel, which returns everything to the bag.
void clearPanel(const Run& s) {
  if (isInPanel(s)) GameScr::closeAllPanels();
}

void reset(Run& s) {
  clearPanel(s);
  TileMap::stopTravel();
  s = {.nextAt = now() + lookMs, .trips = s.trips, .reason = s.reason};
}

bool chooseTarget(Run& s) {
  const auto choice = upgrade::chooseItem();
  if (!choice.item || !upgrade::hasStonesToBegin(*choice.item)) return false;
  s.target = choice.item;
  s.bodySlot = choice.bodySlot;
  s.bagIndex = choice.bodySlot >= 0 ? -1 : choice.item->index;
  s.materials = {};
  s.putOn = Run().putOn;
  s.deadline = now() + stuckMs;
  return true;
}

bool canStart() {
  return Session_ME::isCurrentConnected() && !Char::isMapChangeRequested() && Char::ownChar()->isMainBody &&
         !AutoStoneRefine::IsBusy() && !Handle::GetRunning<AutoFoundBoss>();
}

bool tryToBegin(Run& s) {
  if (!canStart() || !isOn() || s.trips.isResting() || now() < s.nextAt) return false;
  s.nextAt = now() + lookMs;
  s.reason.clear();
  if (GameScr::upgradeChances.size() < upgradeLevels || !chooseTarget(s)) return false;
  const auto loss = AdvancedAuto::WhyNotToLeave();
  s.reason = loss.empty() ? obstacle(s) : loss;
  if (!s.reason.empty()) {
    s.target = nullptr;
    Handle::ShowWaitReason("chưa nâng cấp: " + s.reason);
    return false;
  }
  s.charId = Char::ownChar()->charId;
  onLeavingHome();
  return true;
}

// ---- Steps of an upgrade
// True while a reply of the server is awaited. When it is late, tells the player and waits another minute, because it
// may still come.
bool isAwaitingReply(Run& s) {
  if (!s.awaited) return false;
  const bool hasCome = s.awaited->hasCome(s);
  if (!hasCome && now() < s.deadline) return true;
  if (!hasCome && !s.mustFinish) {
    failRun(s, s.awaited->whenLate);
    s.deadline = now() + lateAnswerMs;
    return true;
  }
  s.awaited = nullptr;
  s.deadline = now() + stuckMs;
  return false;
}

bool canGoOn(const Run& s) {
  if (!isOn() || s.mustFinish) return false;
  return isPanelFilled(s) || (isWanted(*s.target) && stonesFor(*s.target, s.target->upgrade, stonesInBag()));
}

// Does one step on the way to the smith. True: the character is there.
bool stepToSmith(Run& s) {
  const int map = settings().UpgradeMap;
  const bool isThere = TileMap::getMapId() == map;
  if (std::ranges::count(smithMaps, map) == 0) return failRun(s, "Map lang nang cap khong hop le."), false;
  if (!isThere && TileMap::travelTo(map) == TileMap::Travel::NoWay) failRun(s, "không có đường tới map đập đồ.");
  const auto npc = isThere ? Char::findNearestNpc(NpcId::smith) : nullptr;
  return npc && MoveNextTo(npc->x, npc->y, reach);
}

// Puts the target on again if the character wore it before. True: done, not needed or given up. Repeats the request if
// the server doesn't react, because the character would fight without the item. If the player has put on another item
// instead, tells the player and waits for up to ten minutes.
bool putTargetOn(Run& s) {
  constexpr auto changed = "ô trang bị đã được đổi thủ công; kiểm tra và mặc lại đồ.";
  const auto worn = wornAt(s.bodySlot);
  if (s.bodySlot < 0 || isSameKind(s, worn)) return true;
  if (worn && s.reason != changed) failRun(s, changed);
  if (worn) return !isOn() || !s.trips.isResting();
  const auto next = s.putOn.next(answerMs);
  if (next == RetryLimit::Ask) Service::GetCurrent()->useItem(s.target->index);
  if (next == RetryLimit::GiveUp) failRun(s, timeoutText);
  return !isOn() && s.putOn.isResting();
}

void finish(Run& s) {
  clearPanel(s);
  if (putTargetOn(s) && (!isOn() || s.mustFinish || !chooseTarget(s))) reset(s);
}

// Does the next step: goes to the smith, buys insurance, takes the item off, fills the panel or sends the request.
void doNextStep(Run& s) {
  if (isAwaitingReply(s) || awaited::isPending(awaited::SortedBag)) return;  // requests fail while the bag is sorted
  if (!s.mustFinish && now() >= s.deadline) failRun(s, timeoutText);
  if (!canGoOn(s)) return finish(s);
  if (now() < s.nextAt || awaited::isPending(awaited::Work)) return;
  if (!stepToSmith(s)) return void(s.nextAt = now() + stepMs);
  if (isPanelFilled(s)) return send(s);
  if (const auto why = obstacle(s); !why.empty()) return endRun(s, why);
  if (needsInsurance(s)) return buyInsurance(s);
  isWorn(s) ? takeOff(s) : fillPanel(s);
}

// Finds the target again if the server has replaced it. False: the target is missing, perhaps only until the server has
// sent the new bag.
bool followTarget(Run& s) {
  if (isInPanel(s) || GameScr::isInBag(s.target) || isWorn(s)) return true;
  if (const auto item = findAgain(s)) {
    s.target = item;
    s.missingUntil = 0;
    if (s.awaited == &result) findStonesAgain(s);
    return true;
  }
  if (s.missingUntil == 0) s.missingUntil = now() + missingMs;
  if (now() < s.missingUntil) return false;
  if (s.awaited) failRun(s, "món đang xử lý chưa có trong dữ liệu vừa nhận; không gửi nâng lặp.");
  else say("Vị trí trang bị đã đổi, auto sẽ chọn lại từ đồ đang mặc/túi.");
  reset(s);
  return false;
}

void extendDeadline() { run().deadline = std::max(run().deadline, now() + stuckMs); }

void continueRun(Run& s) {
  const auto own = Char::ownChar();
  if (!Session_ME::isCurrentConnected() || Char::isMapChangeRequested()) return;
  if (own->charId != s.charId) {
    say("Auto nâng cấp: nhân vật đã đổi, đã hủy hành trình của nhân vật cũ.");
    s.target = nullptr;
    return reset(s);
  }
  if (followTarget(s)) doNextStep(s);
}

AutoStep::Result stepUnderWay() {
  auto& s = run();
  if (!s.target) return AutoStep::GoOn;
  if (!Char::ownChar()->isMainBody) {  // a clone can't upgrade, so wait until it is gone
    extendDeadline();
    return AutoStep::GoOn;
  }
  Handle::ShowWaitReason("đi nâng cấp trang bị");
  continueRun(s);
  return AutoStep::Stay;
}
AutoStep::Result stepToBegin() { return tryToBegin(run()) ? AutoStep::Stay : AutoStep::GoOn; }
// Waits in the village for the player to bring stones, instead of hunting (UpgradeFarmMode 1). Tasks go on.
AutoStep::Result holdInVillage() {
  const bool stays =
      isOn() && !isDoingTasks() && settings().UpgradeFarmMode == 1 && TileMap::isVillageMap(TileMap::getMapId());
  if (stays) Handle::ShowWaitReason("ở làng chờ nhận đồ");
  return stays ? AutoStep::Items : AutoStep::GoOn;
}
const AutoStep steps[] = {{AutoStep::UpgradeUnderWay, "equipment upgrade", stepUnderWay},
                          {AutoStep::Upgrade, "equipment upgrade", stepToBegin},
                          {AutoStep::UpgradeHold, "equipment upgrade", holdInVillage}};

// After a reconnect, replies to earlier requests never come. So put the item on again and start anew.
void forgetReplies() {
  auto& s = run();
  if (std::exchange(s.awaited, nullptr)) s.mustFinish = true;
  extendDeadline();
}
const At moments[] = {{Moment::Reconnected, "equipment upgrade", forgetReplies},
                      {Moment::PlayerActive, "equipment upgrade", extendDeadline}};

int countUsed(const Item& stack) {
  const auto& [items, counts] = run().materials;
  if (AutoEquipmentUpgrade::IsPanelStaged())
    for (int i = 0; i < items.size(); i++)
      if (items[i] && &*items[i] == &stack) return counts[i];
  return stack.quantity;
}
const SetHook counted{GameScr::stagedQuantity, countUsed};

const Veto veto{Act::Upgrade, AutoEquipmentUpgrade::IsPanelStaged};
const AutoLoot::Keep keep([](auto& item) { return upgrade::isReserved(item) || (item && item == run().target); });
}  // namespace

namespace upgrade {
Run& run() { return tab<Run>(); }

void awaitReply(Run& s, const Reply& reply) {
  s.awaited = &reply;
  s.deadline = now() + answerMs;
}

bool isInPanel(const Run& s) {
  return s.target && GameScr::getIsUpgradePanel() && GameScr::getUpgradeTarget() == s.target;
}
Ref<Item> wornAt(int slot) {
  const auto& body = Char::ownChar()->body;
  return slot >= 0 && slot < body.size() ? body[slot] : nullptr;
}
bool isWorn(const Run& s) { return s.target && wornAt(s.bodySlot) == s.target; }

void endRun(Run& s, const std::string& reason) {
  say("Auto nâng cấp: " + reason);
  s.reason = reason;
  s.mustFinish = true;
}

void failRun(Run& s, const std::string& reason) {
  endRun(s, reason);
  s.trips.rest();
}
}  // namespace upgrade

namespace AutoEquipmentUpgrade {
bool StartUpgradeNow() { return tryToBegin(run()); }
bool IsActive() { return bool(run().target); }
bool IsPanelStaged() { return IsActive() && isInPanel(run()); }

bool HandleStagedPanel() {
  if (!IsPanelStaged()) return false;
  const auto close = GameScr::instance()->right;
  if (GameCanvas::pressedKeys()[Key::RIGHT_SOFT] || mScreen::isCommandTapped(close)) {
    ClientSettings::getPreferences().AutoUpgradeEnabled = false;
    ClientSettings::save();
    GameScr::closeAllPanels();
  }
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  GameCanvas::clearPointer();
  return true;
}

std::string StatusText() {
  const auto& s = run();
  if (!s.reason.empty()) return "Dừng: " + s.reason;
  if (s.awaited == &upgrade::result) return "Đang chờ server xác nhận kết quả nâng";
  if (s.target) return "Đang nâng / mặc lại / về map";
  const auto next = isOn() ? upgrade::chooseItem().item : nullptr;
  if (isOn() && !next) return "Không có món nào để nâng (từ cấp 10)";
  const auto has = [&](bool mayWaste) {
    return bool(upgrade::stonesFor(*next, next->upgrade, upgrade::stonesInBag(), mayWaste));
  };
  if (next && !has(upgrade::mayWaste()) && has(true)) return "Đá quá lớn cho món tới lượt, sẽ lãng phí";
  if (next && upgrade::areStonesTooSmall(*next))
    return text("Đá quá nhỏ: ", settings().UpgradeStoneLimit, " viên chưa đủ, hãy luyện hoặc mua đá lớn hơn");
  return Char::ownChar()->isMainBody ? "Chờ bật auto và đủ đá" : "Chờ hết phân thân";
}

int InsuranceBuyAmount(int kind) {
  const auto& amounts = settings().UpgradeInsuranceBuyAmounts;
  return amounts.size() == int(upgrade::insurances.size()) ? std::clamp(amounts[kind], 1, 999) : 1;
}

void ClearStop() {
  auto& s = run();
  s.trips = {};
  s.reason.clear();
  s.missingUntil = 0;
  s.putOn = upgrade::Run().putOn;
}
}  // namespace AutoEquipmentUpgrade
