#include "auto/craft/AutoEquipmentUpgrade.h"

#include <algorithm>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "app/Key.h"
#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/craft/upgrade_run.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/steps/home.h"
#include "base/text.h"
#include "game/character/game_data.h"
#include "game/panel/panel_input.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/screen/GameScr.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "net/Session_ME.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tabs/moments.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/Npc.h"
#include "world/kinds.h"

namespace {
using namespace upgrade;
constexpr int bagMs = 5000;
constexpr int smithMs = 1000;
constexpr int fullTable = 16;

const Preferences& wanted() { return ClientSettings::getPreferences(); }
std::int64_t now() { return steadyMs(); }
bool isOn() { return wanted().AutoUpgradeEnabled && Handle::GetCurrentAuto(); }

// ---- Where the target is
bool isSameKind(const Run& s, const Ref<Item>& item) {
  return item && item->template_->templateId == s.target->template_->templateId;
}

// The bag or the whole character has come anew: the same item is another object now.
Ref<Item> findAgain(const Run& s) {
  if (const auto worn = wornAt(s.bodySlot); isSameKind(s, worn)) return worn;
  const auto& bag = Char::ownChar()->bag;
  if (s.bagIndex >= 0 && s.bagIndex < bag.size() && isSameKind(s, bag[s.bagIndex])) return bag[s.bagIndex];
  Ref<Item> found;
  for (auto& item : bag) {
    if (!isSameKind(s, item) || item->upgrade != s.target->upgrade) continue;
    if (found) return nullptr;  // which one?
    found = item;
  }
  return found;
}

// An attempt that waits for its answer has the stones of the new bag.
void findStonesAgain(Run& s) {
  const auto& bag = Char::ownChar()->bag;
  for (auto& stone : s.materials.items) {
    const auto there = stone && stone->index < bag.size() ? bag[stone->index] : nullptr;
    const bool isSame = there && there->template_ == stone->template_ && there->quantity == stone->quantity;
    stone = isSame ? there : nullptr;
  }
  GameScr::placeSilentOrder({.item = s.target, .materials = s.materials.items, .gem = nullptr});
}

// ---- Beginning and ending
void say(const std::string& text) { InfoMe::showSystemMessage(text); }

// The panel gives everything back to the bag.
void clearPanel(const Run& s) {
  if (isShown(s)) GameScr::closeAllPanels();
}

void reset(Run& s) {
  clearPanel(s);
  if (s.phase == Phase::Travel || s.phase == Phase::Return) TileMap::stopTravel();
  Run fresh;
  fresh.trips = s.trips;
  fresh.reason = s.reason;
  fresh.nextAt = now() + lookMs;
  s = fresh;
}

void goBack(Run& s) {
  clearPanel(s);
  TileMap::stopTravel();
  enter(s, Phase::Return, answerMs);
}

bool choose(Run& s) {
  const auto choice = upgrade::choose();
  if (!choice.item || !upgrade::hasStonesToBegin(*choice.item)) return false;
  s.target = choice.item;
  s.bodySlot = choice.bodySlot;
  s.bagIndex = choice.bodySlot >= 0 ? -1 : choice.item->index;
  s.materials = {};
  return true;
}

bool isFree() {
  return Session_ME::isCurrentConnected() && !Char::isMapChangeRequested() && Char::ownChar()->isMainBody &&
         !AutoStoneRefine::IsBusy() && !Handle::GetRunning<AutoFoundBoss>();
}

bool begin(Run& s) {
  if (!isFree() || !isOn() || s.trips.isResting() || now() < s.nextAt) return false;
  s.nextAt = now() + lookMs;
  s.reason.clear();
  if (GameScr::upgradeChances.size() < fullTable || !choose(s)) return false;
  const auto loss = AdvancedAuto::LossOfLeaving();
  s.reason = loss.empty() ? obstacle(s) : loss;
  if (!s.reason.empty()) {
    s.target = nullptr;
    Handle::NoteWait("chưa nâng cấp: " + s.reason);
    return false;
  }
  s.charId = Char::ownChar()->charId;
  s.mustFinish = false;
  leaveHome();
  enter(s, Phase::Travel, phaseMs);
  return true;
}

// ---- Going to the smith
void travel(Run& s) {
  s.nextAt = now() + stepMs;
  const int map = wanted().UpgradeMap;
  if (std::ranges::count(smithMaps, map) == 0) return stop(s, "Map lang nang cap khong hop le.");
  if (TileMap::getMapId() != map) {
    if (TileMap::travelTo(map) == TileMap::Travel::NoWay) stop(s, "không có đường tới map đập đồ.");
  } else if (Char::findNearestNpc(NpcId::smith)) {
    s.phase = Phase::Prepare;
    s.nextAt = 0;
  } else {
    s.nextAt = now() + smithMs;
  }
}

// ---- Afterwards
void finishItem(Run& s) {
  if (!isOn()) return reset(s);
  const bool isDone = !s.mustFinish && !upgrade::isWanted(*s.target);
  if (isDone && choose(s)) enter(s, Phase::Prepare, phaseMs);
  else goBack(s);
}

void restore(Run& s) {
  clearPanel(s);
  const auto worn = wornAt(s.bodySlot);
  if (s.bodySlot < 0 || isSameKind(s, worn)) return finishItem(s);
  if (worn) return stop(s, "ô trang bị đã được đổi thủ công; kiểm tra và mặc lại đồ.");
  Service::GetCurrent()->useItem(s.target->index);
  enter(s, Phase::PutOn, answerMs);
}

void waitForPutOn(Run& s) {
  if (isSameKind(s, wornAt(s.bodySlot))) finishItem(s);
}

void goHome(Run& s) {
  if (s.bodySlot >= 0 && !wornAt(s.bodySlot)) return enter(s, Phase::Restore, answerMs);  // the piece came off late
  if (s.bodySlot < 0) return reset(s);
  s.nextAt = now() + stepMs;
}

// The player may have put on something else, and a server that has missed a request may hear the next: nobody stands
// there all night.
void stayParked(Run& s) {
  const auto worn = wornAt(s.bodySlot);
  if (s.bodySlot < 0 || isSameKind(s, worn)) return finishItem(s);
  if (!isOn()) return reset(s);
  if (s.trips.isResting()) return;
  if (worn) goBack(s);
  else enter(s, Phase::Restore, answerMs);
}

// ---- One tick
void act(Run& s) {
  switch (s.phase) {
    case Phase::Travel: return travel(s);
    case Phase::Prepare: return prepare(s);
    case Phase::TakeOff: return waitForTakeOff(s);
    case Phase::Staged: return send(s);
    case Phase::Restore: return restore(s);
    case Phase::PutOn: return waitForPutOn(s);
    case Phase::Return: return goHome(s);
    case Phase::Parked: return stayParked(s);
    default: return;
  }
}

// False: the target isn't there, or not yet.
bool followTarget(Run& s) {
  if (isShown(s) || GameScr::isInBag(s.target) || isWorn(s)) return true;
  if (const auto item = findAgain(s)) {
    s.target = item;
    s.missingUntil = 0;
    if (s.phase == Phase::Result) findStonesAgain(s);
    return true;
  }
  if (s.missingUntil == 0) s.missingUntil = now() + bagMs;
  if (now() < s.missingUntil) return false;
  const bool hadBegun = s.phase != Phase::Travel && s.phase != Phase::Prepare && s.phase != Phase::Return;
  if (hadBegun) stop(s, "món đang xử lý chưa có trong dữ liệu vừa nhận; không gửi nâng lặp.");
  else say("Vị trí trang bị đã đổi, auto sẽ chọn lại từ đồ đang mặc/túi.");
  reset(s);
  return false;
}

void endWhenSwitchedOff(Run& s) {
  s.mustFinish = true;
  if (s.phase != Phase::Travel && s.phase != Phase::Prepare && s.phase != Phase::Staged && s.phase != Phase::Return)
    return;
  if (s.bodySlot < 0 || isWorn(s)) reset(s);
  else if (s.phase != Phase::Return) enter(s, Phase::Restore, answerMs);
}

void endPhase(Run& s) {
  if (s.phase == Phase::Return) return reset(s);  // the work is done
  if (s.phase == Phase::PutOn && s.putOn.next(0) == Tries::Ask) return enter(s, Phase::Restore, answerMs);
  if (s.phase == Phase::Result && s.trips.isResting())
    return enter(s, Phase::Restore, answerMs);  // the answer won't come any more
  stop(s, "quá thời gian chờ; không gửi lặp thao tác. Kiểm tra thông báo server.");
}

void goOn(Run& s) {
  const auto own = Char::ownChar();
  if (!Session_ME::isCurrentConnected() || Char::isMapChangeRequested()) return;
  if (own->charId != s.charId) {
    say("Auto nâng cấp: nhân vật đã đổi, đã hủy hành trình của nhân vật cũ.");
    s.target = nullptr;
    return reset(s);
  }
  if (!followTarget(s)) return;
  if (!isOn()) endWhenSwitchedOff(s);
  if (s.phase == Phase::Idle || awaitGoods(s)) return;
  // What is asked of a bag that is being sorted comes to nothing.
  const bool asksNext = s.phase == Phase::Prepare || s.phase == Phase::Staged || s.phase == Phase::Restore;
  if (asksNext && awaited::is(awaited::SortedBag)) return void(s.deadline = now() + answerMs);
  if (s.deadline != 0 && now() >= s.deadline) return endPhase(s);
  if (now() >= s.nextAt) act(s);
}

AutoStep::Result stepUnderWay() {
  auto& s = run();
  if (s.phase == Phase::Idle) return AutoStep::GoOn;
  if (!Char::ownChar()->isMainBody) {  // the clone fights, the rest comes after it
    if (s.deadline != 0) s.deadline = std::max(s.deadline, now() + answerMs);
    return AutoStep::GoOn;
  }
  Handle::NoteWait("đi nâng cấp trang bị");
  goOn(s);
  return AutoStep::Stay;
}
AutoStep::Result stepToBegin() { return begin(run()) ? AutoStep::Stay : AutoStep::GoOn; }
// The player brings the character what it needs, in place of the hunt. Tasks and errands are done meanwhile.
AutoStep::Result holdInVillage() {
  const bool stays =
      isOn() && !isAtTasks() && wanted().UpgradeFarmMode == 1 && TileMap::isVillageMap(TileMap::getMapId());
  if (stays) Handle::NoteWait("ở làng chờ nhận đồ");
  return stays ? AutoStep::Items : AutoStep::GoOn;
}
const AutoStep steps[] = {{AutoStep::UpgradeUnderWay, "equipment upgrade", stepUnderWay},
                          {AutoStep::Upgrade, "equipment upgrade", stepToBegin},
                          {AutoStep::UpgradeHold, "equipment upgrade", holdInVillage}};

// Answers from before the connection was lost never come.
void forgetAnswers() {
  auto& s = run();
  const bool isWaiting = s.phase == Phase::TakeOff || s.phase == Phase::Staged || s.phase == Phase::Result ||
                         s.phase == Phase::PutOn || s.shopping >= 0;
  if (!isWaiting) return;
  s.shopping = -1;
  s.materials = {};
  enter(s, Phase::Restore, answerMs);
}
void waitForPlayer() {
  if (run().deadline != 0) run().deadline = std::max(run().deadline, now() + phaseMs);
}
const At moments[] = {{Moment::BackInGame, "equipment upgrade", forgetAnswers},
                      {Moment::PlayerAtIt, "equipment upgrade", waitForPlayer}};

const AutoLoot::Keep keep([](auto& item) { return upgrade::isReserved(item) || (item && item == run().target); });

// The player sees it work, and can only close the panel: that switches it off.
bool guardPanel() {
  const auto close = GameScr::instance()->right;
  if (GameCanvas::pressedKeys()[Key::RIGHT_SOFT] || mScreen::isCommandTapped(close)) {
    ClientSettings::getPreferences().AutoUpgradeEnabled = false;
    Handle::SaveSettings();
    GameScr::closeAllPanels();
  }
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  GameCanvas::clearPointer();
  return true;
}
const PanelInput input{{PanelInput::Alone, "equipment upgrade", AutoEquipmentUpgrade::IsPanelStaged, guardPanel}};
}  // namespace

namespace upgrade {
Run& run() { return tab<Run>(); }

void enter(Run& s, Phase phase, int ms) {
  s.phase = phase;
  s.shopping = -1;
  s.nextAt = 0;
  s.deadline = now() + ms;
}

bool isShown(const Run& s) {
  return s.target && GameScr::getIsUpgradePanel() && GameScr::getUpgradeTarget() == s.target;
}
Ref<Item> wornAt(int slot) {
  const auto& body = Char::ownChar()->body;
  return slot >= 0 && slot < body.size() ? body[slot] : nullptr;
}
bool isWorn(const Run& s) { return s.target && wornAt(s.bodySlot) == s.target; }

void leave(Run& s, const std::string& reason) {
  say("Auto nâng cấp: " + reason);
  s.reason = reason;
  s.mustFinish = true;
  enter(s, Phase::Restore, answerMs);
}

void stop(Run& s, const std::string& reason) {
  const auto phase = s.phase;
  leave(s, reason);
  s.trips.rest();
  if (phase == Phase::Restore || phase == Phase::PutOn) s.phase = Phase::Parked, s.deadline = 0;
  if (phase == Phase::Result) enter(s, phase, lateAnswerMs);  // the answer may still come
}

int freeSlots(const Run& s) { return Char::countFreeBagSlots() - (isShown(s) ? 1 : 0); }  // its own waits for it
}  // namespace upgrade

namespace AutoEquipmentUpgrade {
bool BeginHere() { return begin(run()); }
bool IsActive() { return run().phase != Phase::Idle; }
bool IsPanelStaged() { return IsActive() && isShown(run()); }

int StagedQuantity(const Item& item) {
  const auto& [items, counts] = run().materials;
  if (IsPanelStaged())
    for (int i = 0; i < items.size(); i++)
      if (items[i] && &*items[i] == &item) return counts[i];
  return item.quantity;
}

std::string StatusText() {
  const auto& s = run();
  if (!s.reason.empty()) return "Dừng: " + s.reason;
  if (s.phase == Phase::Result) return "Đang chờ server xác nhận kết quả nâng";
  if (s.phase != Phase::Idle) return "Đang nâng / mặc lại / về map";
  const auto next = isOn() ? upgrade::choose().item : nullptr;
  if (isOn() && !next) return "Không có món nào để nâng (từ cấp 10)";
  const auto has = [&](bool mayWaste) {
    return bool(upgrade::stonesFor(*next, next->upgrade, upgrade::stonesInBag(), mayWaste));
  };
  if (next && !has(upgrade::mayWaste()) && has(true)) return "Đá quá lớn cho món tới lượt, sẽ lãng phí";
  if (next && upgrade::areStonesTooSmall(*next))
    return text("Đá quá nhỏ: ", wanted().UpgradeStoneLimit, " viên chưa đủ, hãy luyện hoặc mua đá lớn hơn");
  return Char::ownChar()->isMainBody ? "Chờ bật auto và đủ đá" : "Chờ hết phân thân";
}

int InsuranceBuyAmount(int kind) {
  const auto& amounts = wanted().UpgradeInsuranceBuyAmounts;
  return amounts.size() == int(upgrade::insurances.size()) ? std::clamp(amounts[kind], 1, 999) : 1;
}

void ClearStop() {
  auto& s = run();
  s.trips = {};
  s.reason.clear();
  s.missingUntil = 0;
  if (s.phase == Phase::Parked) enter(s, Phase::Restore, answerMs);
}
}  // namespace AutoEquipmentUpgrade
