/*
 * Takes one piece of equipment to the smith, tries to upgrade it while it is wanted and stones
 * last, puts it back on and returns. stepToBegin chooses the item; from then on stepUnderWay calls
 * goOn, which finds the target again, looks at the switch, the shopping and the deadline, and then
 * runs the current phase. The result of an attempt comes from outside the tick, through
 * takeResult. All of them share the one State of the tab, and enter starts nearly all phases with
 * their deadline.
 */
#include "Functions/Auto/craft/AutoEquipmentUpgrade.h"

#include <algorithm>
#include <cstdlib>

#include "Functions/Auto/Auto.h"
#include "Functions/Auto/AutoLoot.h"
#include "Functions/Auto/AutoStep.h"
#include "Functions/Auto/Handle.h"
#include "Functions/Auto/craft/AutoStoneRefine.h"
#include "Functions/Auto/craft/upgrade_plan.h"
#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "app/moments.h"
#include "base/text.h"
#include "game/GameScr.h"
#include "game/game_data.h"
#include "game/own_state.h"
#include "game/panel_input.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "game/workshop/upgrade_rules.h"
#include "game/workshop_answers.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "net/Service.h"
#include "net/Session_ME.h"
#include "platform/myReader.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/Npc.h"

namespace {
constexpr int smith = 6, reach = 30;
constexpr int insuranceShop = 14, upgradePanel = 10, carefulPanel = 31;
constexpr std::array smithMaps{10, 17, 22, 32, 38, 43, 48};
// phaseMs limits travelling and preparing, answerMs a single answer of the server, lateAnswerMs an
// answer still awaited after a stop, and bagMs the time a target may be missing.
constexpr int phaseMs = 120000, answerMs = 15000, lateAnswerMs = 60000, bagMs = 5000;
constexpr int lookMs = 250, stepMs = 700, smithMs = 1000, zoneMs = 3000;
constexpr int closeKey = 13;
constexpr int fullTable = 16;

// An attempt on a worn item runs Travel, Prepare, TakeOff, Prepare again, Staged and Result, then
// back to Prepare. After the last one come Restore, PutOn and Return; an item from the bag skips
// TakeOff and PutOn.
enum class Phase {
  Idle,
  Travel,   // to the smith
  Prepare,  // the next attempt
  TakeOff,  // what is worn has to lie in the bag
  Staged,   // everything lies in the panel
  Result,   // asked for
  Restore,  // no more attempts with this one: it is put on again, and the next one chosen
  PutOn,
  Return,
  Parked  // the player has to see to it
};

struct State {
  Phase phase = Phase::Idle;
  Ref<Item> target;
  int charId = 0, bodySlot = -1;  // -1: the target comes from the bag
  int bagIndex = -1;
  upgrade::Materials materials;
  bool isCareful = false;
  int returnMap = -1, returnZone = -1;
  // nextAt holds back the next run of the phase, deadline ends the phase, and missingUntil gives a
  // vanished target time to turn up again.
  std::int64_t nextAt = 0, deadline = 0, missingUntil = 0;  // 0: none

  int shopping = -1;  // for that insurance, an item template
  // 0 while the shop's list is awaited, otherwise the number in the bag at which the purchase has
  // arrived.
  int wantedCount = 0;
  bool isStopped = false;   // begins nothing new until the player has changed something
  bool mustFinish = false;  // no further attempt in this run
  std::string reason;
};
State& state() { return tab<State>(); }
const Preferences& wanted() { return ClientSettings::getPreferences(); }
std::int64_t now() { return steadyMs(); }
bool isOn() { return wanted().AutoUpgradeEnabled && Handle::IsEnabled(); }

// Also drops the shopping and the pause, so a caller that wants a delay must set nextAt after this
// call.
void enter(State& s, Phase phase, int ms) {
  s.phase = phase;
  s.shopping = -1;
  s.nextAt = 0;
  s.deadline = now() + ms;
}

// ---- Where the target is
bool isShown(const State& s) {
  return s.target && GameScr::getIsUpgradePanel() && GameScr::getUpgradeTarget() == s.target;
}
Ref<Item> wornAt(int slot) {
  const auto& body = Char::ownChar()->body;
  // A slot of -1 gives null like an empty one, so an item from the bag never counts as worn.
  return slot >= 0 && slot < body.size() ? body[slot] : nullptr;
}
bool isWorn(const State& s) { return s.target && wornAt(s.bodySlot) == s.target; }
bool isSameKind(const State& s, const Ref<Item>& item) {
  return item && item->template_->templateId == s.target->template_->templateId;
}

// The bag or the whole character has come anew: the same item is another object now.
Ref<Item> findAgain(const State& s) {
  // Tries the slot, then the last known place in the bag, then the whole bag. Only the last search
  // compares the upgrade level too, as nothing else tells items of one kind apart there.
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
void findStonesAgain(State& s) {
  const auto& bag = Char::ownChar()->bag;
  for (auto& stone : s.materials.items) {
    const auto there = stone && stone->index < bag.size() ? bag[stone->index] : nullptr;
    const bool isSame = there && there->template_ == stone->template_ && there->quantity == stone->quantity;
    // A stack that held 10 and now holds 7 is no longer taken for the same; useUp passes over the
    // null left here.
    stone = isSame ? there : nullptr;
  }
  // takeResult recognizes its order by the target object, so the order has to be placed again with
  // the new one.
  GameScr::placeSilentOrder({.item = s.target, .materials = s.materials.items, .gem = nullptr});
}

// ---- Beginning and ending
void say(const std::string& text) { InfoMe::showSystemMessage(text); }

// The panel gives everything back to the bag.
void clearPanel(const State& s) {
  if (isShown(s)) GameScr::closeAllPanels();
}

// Returns to Idle but keeps the stop and its reason, or a stopped auto would begin again by
// itself.
void reset(State& s) {
  clearPanel(s);
  // Only these two phases call travelTo; in the others a journey isn't this auto's to end.
  if (s.phase == Phase::Travel || s.phase == Phase::Return) TileMap::stopTravel();
  State fresh;
  fresh.isStopped = s.isStopped;
  fresh.reason = s.reason;
  fresh.nextAt = now() + lookMs;
  s = fresh;
}

void goBack(State& s) {
  clearPanel(s);
  TileMap::stopTravel();
  enter(s, Phase::Return, phaseMs);
}

void stop(State& s, const std::string& reason) {
  say("Auto nâng cấp: " + reason);
  s.reason = reason;
  // isStopped blocks every new beginning until ClearStop, while mustFinish only lets this run come
  // to its end.
  s.isStopped = s.mustFinish = true;
  s.shopping = -1;
  switch (s.phase) {
    case Phase::Restore:
    // Putting the item on has failed, so trying again would repeat the failure. Without a deadline
    // it waits for the player.
    case Phase::PutOn: s.phase = Phase::Parked, s.deadline = 0; return;
    // The attempt is already sent, so the phase stays and the answer gets another minute.
    case Phase::Result: s.deadline = now() + lateAnswerMs; return;
    case Phase::Return: return reset(s);
    default: return enter(s, Phase::Restore, answerMs);
  }
}

// The staged target needs a slot to come back to: with 3 free slots and the target in the panel, 2
// can be used.
int freeSlots(const State& s) { return Char::countFreeBagSlots() - (isShown(s) ? 1 : 0); }  // its own waits for it

// Changes the state only if it returns true. finishItem relies on that when no further item is
// found.
bool choose(State& s) {
  const auto choice = upgrade::choose();
  if (!choice.item || !upgrade::hasStonesToBegin(*choice.item)) return false;
  // A worn item needs a free slot to be taken off into.
  if (choice.bodySlot >= 0 && freeSlots(s) < 1) return false;
  s.target = choice.item;
  s.bodySlot = choice.bodySlot;
  s.bagIndex = choice.bodySlot >= 0 ? -1 : choice.item->index;
  s.materials = {};
  return true;
}

// What the player does in these panels is not to be swept away.
bool isPlayerBusy(const State& s) {
  return (GameScr::getIsUpgradePanel() && !isShown(s)) || GameScr::getIsStoneRefinePanel() ||
         GameScr::getIsTradePanel() || GameScr::getIsItemBoxPanel();
}

bool begin(State& s) {
  if (!isOn() || s.isStopped || now() < s.nextAt || isPlayerBusy(s)) return false;
  if (GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing) return false;
  // Set before the search, so a search that finds nothing is repeated after 250 ms and not on
  // every tick.
  s.nextAt = now() + lookMs;
  if (GameScr::upgradeChances.size() < fullTable || !choose(s)) return false;
  s.charId = Char::ownChar()->charId;
  s.mustFinish = false;
  // The place is noted before the journey begins, for goHome to return to.
  s.returnMap = TileMap::getMapId();
  s.returnZone = TileMap::getZoneId();
  if (const auto mode = Handle::GetCurrentAuto()) {
    mode->mapId = s.returnMap;
    mode->zoneId = s.returnZone;
  }
  TileMap::stopTravel();
  enter(s, Phase::Travel, phaseMs);
  return true;
}

// ---- Going to the smith
void travel(State& s) {
  s.nextAt = now() + stepMs;
  const int map = wanted().UpgradeMap;
  if (std::ranges::count(smithMaps, map) == 0) return stop(s, "Map lang nang cap khong hop le.");
  if (TileMap::getMapId() != map) {
    // Any result but NoWay lets the next run ask again after 700 ms, until the map is reached or
    // the deadline passes.
    if (TileMap::travelTo(map) == TileMap::Travel::NoWay) stop(s, "không có đường tới map đập đồ.");
  } else if (Char::findNearestNpc(smith)) {
    s.phase = Phase::Prepare;
    s.nextAt = 0;
  } else {
    s.nextAt = now() + smithMs;
  }
}

// True within 30 of the smith on both axes. Otherwise it makes one move and leaves the rest to
// later runs, or goes back to Travel if no smith is found.
bool stepToSmith(State& s) {
  const auto npc = Char::findNearestNpc(smith);
  const auto own = Char::ownChar();
  if (npc && std::abs(own->x - npc->x) <= reach && std::abs(own->y - npc->y) <= reach) return true;
  if (npc) Char::stepTo(npc->x, npc->y);
  else s.phase = Phase::Travel;
  s.nextAt = now() + stepMs;
  return false;
}

// ---- Preparing an attempt
void buyInsurance(State& s, int kind) {
  const int itemTemplate = upgrade::insurances.at(std::size_t(kind));
  // Each kind has its own bit: with the setting 5, kinds 0 and 2 may be bought, while kind 1 gives
  // 5 >> 1 & 1 = 0 and stops.
  if ((wanted().UpgradeBuyInsurance >> kind & 1) == 0)
    return stop(s, "thiếu bảo hiểm đã chọn; không nâng thiếu bảo hiểm.");
  s.shopping = itemTemplate;
  s.deadline = now() + answerMs;
  const auto& goods = GameScr::shopItems(insuranceShop);
  // Buying takes two rounds. Without a list it is only asked for; once isShopping sees it arrive,
  // prepare comes here again and buys.
  if (goods.empty()) {
    s.wantedCount = 0;
    return Service::GetCurrent()->openUI(insuranceShop);
  }
  const auto offer = std::ranges::find_if(
      goods, [&](auto& item) { return item && item->template_ && item->template_->templateId == itemTemplate; });
  if (offer == goods.end()) return stop(s, text("shop Gosho không có bảo hiểm ID ", itemTemplate));
  const int amount = AutoEquipmentUpgrade::InsuranceBuyAmount(kind);
  // Ten pieces that don't stack need 12 free slots, a stackable kind needs 3 whatever the amount.
  if (freeSlots(s) < ((*offer)->template_->isStackable ? 3 : amount + 2))
    return stop(s, text("không đủ ô để mua ", amount, " bảo hiểm và chuẩn bị nguyên liệu."));
  // Counted before the request: with 2 in the bag and 10 ordered, the shopping ends at 12.
  s.wantedCount = GameScr::countInBag(itemTemplate) + amount;
  Service::GetCurrent()->buyItem(insuranceShop, (*offer)->index, amount, true);
}

bool isShopping(State& s) {
  if (s.shopping < 0) return false;
  const bool isThere = s.wantedCount == 0 ? !GameScr::shopItems(insuranceShop).empty()
                                          : GameScr::countInBag(s.shopping) >= s.wantedCount;
  if (isThere) {
    s.shopping = -1;
    // The shopping had cut the deadline to that of one answer; Prepare gets its full time back.
    s.deadline = now() + phaseMs;
  } else if (now() >= s.deadline) {
    stop(s, s.wantedCount == 0 ? "shop Gosho chưa trả dữ liệu." : "mua bảo hiểm chưa đủ hàng; kiểm tra shop và tiền.");
  }
  return !isThere;
}

// Empty: the character can pay.
std::string missingMoney(const Item& item) {
  const auto own = Char::ownChar();
  const bool usesXu = wanted().UpgradeUseXu;
  const auto kind = GameScr::upgradeKind(item);
  const auto cost = kind ? GameScr::entryOf(kind->costs, item.upgrade) : std::nullopt;
  // An unknown cost is treated like one that can't be paid. With xu allowed canPay decides,
  // otherwise the yen alone must suffice.
  if (!cost || (usesXu ? !GameScr::canPay(*cost) : own->yen < *cost))
    return usesXu ? "thiếu yên/xu để nâng." : "thiếu yên; tích Dùng xu nếu muốn bù phần còn thiếu bằng xu.";
  const auto gold = GameScr::entryOf(GameScr::carefulUpgradeGold, item.upgrade);
  // Gold matters only for careful upgrades, and there a level without an entry is refused.
  if (!wanted().UpgradeCareful || (gold && own->goldBars >= *gold)) return "";
  return text("nâng cẩn thận cần thêm ", gold ? text(*gold) : "đủ", " lượng.");
}

void stage(State& s, const upgrade::Materials& materials) {
  s.isCareful = wanted().UpgradeCareful;
  // Noted while the target still lies in the bag, so that findAgain can look there if the bag
  // comes anew.
  s.bagIndex = s.target->index;
  s.materials = materials;
  if (!isShown(s)) GameScr::openShop(s.isCareful ? carefulPanel : upgradePanel);
  GameScr::setIsUpgradeWithGold(s.isCareful);
  GameScr::putAlone(GameScr::upgradeTarget, s.target);
  for (int i = 0; i < materials.items.size(); i++) GameScr::putInto(GameScr::upgradeSlots, i, materials.items[i]);
  GameScr::setPanelTab(0);
  // Leaves no left or middle command on the panel; guardPanel watches the right one, which closes
  // it.
  GameScr::instance()->left = GameScr::instance()->center = nullptr;
  enter(s, Phase::Staged, answerMs);
}

// Decides everything afresh before each attempt. The order matters: whether to go on at all, then
// the way to the smith, then insurance and money, and only then is the item taken off, so a lack
// of these is found while it is still worn.
void prepare(State& s) {
  if (s.mustFinish || !upgrade::isWanted(*s.target)) return enter(s, Phase::Restore, answerMs);
  const auto next = upgrade::stonesFor(*s.target, s.target->upgrade, upgrade::stonesInBag());
  if (!next) return enter(s, Phase::Restore, answerMs);
  if (isPlayerBusy(s) || !stepToSmith(s)) return;
  const int kind = upgrade::insuranceKind(s.target->upgrade);
  if (kind >= 0 && !Char::hasItemInBag(upgrade::insurances.at(std::size_t(kind)))) return buyInsurance(s, kind);
  if (const auto why = missingMoney(*s.target); !why.empty()) return stop(s, why);
  if (isWorn(s)) {
    if (freeSlots(s) < 1) return stop(s, "không còn ô để tháo đồ.");
    // Once the slot is empty, waitForTakeOff leads back to prepare, which then gets past this
    // point and stages the item.
    Service::GetCurrent()->itemBodyToBag(s.bodySlot);
    return enter(s, Phase::TakeOff, answerMs);
  }
  if (const auto materials = upgrade::materialsFor(*s.target)) stage(s, *materials);
  else stop(s, "không đủ đá cho lượt nâng.");
}

void waitForTakeOff(State& s) {
  if (isWorn(s)) return;
  s.bagIndex = s.target->index;
  // The auto may have been switched off while the answer was on its way; the item is off now and
  // must be put on again.
  s.mustFinish ? enter(s, Phase::Restore, answerMs) : enter(s, Phase::Prepare, phaseMs);
}

// ---- The attempt
bool isStillStaged(const State& s) {
  const auto slots = GameScr::getUpgradeSlots();
  const auto& [items, counts] = s.materials;
  // A stack may have grown since staging, but must be the same object in the same slot and still
  // hold the pieces needed.
  for (int i = 0; i < items.size(); i++)
    if (i >= slots.size() || !(slots[i] == items[i]) || items[i]->quantity < counts[i]) return false;
  return isShown(s);
}

void send(State& s) {
  // Staging and sending are separate runs, so the panel can have changed between them; then the
  // attempt is prepared anew.
  if (!isStillStaged(s)) {
    clearPanel(s);
    return enter(s, Phase::Prepare, phaseMs);
  }
  // Placed before the request, because takeResult compares the order with the target when the
  // answer comes.
  GameScr::placeSilentOrder({.item = s.target, .materials = s.materials.items, .gem = nullptr});
  Service::GetCurrent()->upgradeItem(s.target, s.materials.items, s.isCareful, true, s.materials.counts);
  enter(s, Phase::Result, answerMs);
}

void useUp(const Ref<Item>& stack, int count) {
  if (!stack) return;
  // Using 3 of a stack of 10 leaves 7, while a stack of 3 is used up whole.
  if (stack->quantity <= count) return GameScr::useUp(stack);
  stack->quantity -= count;
  GameScr::takeOut(stack);
}

bool takeResult(int result, myReader& in) {
  auto& s = state();
  // Each return of false comes before the first read, so the answer is still unread for whoever
  // handles it next.
  if (s.phase != Phase::Result || (result != 0 && result != 1)) return false;
  const auto order = GameScr::takeOrder();
  const bool isOwn = order.item == s.target;
  if (order.item && !isOwn) {  // the player's has come between
    // takeOrder has removed the order, so it is put back for its own answer.
    GameScr::placeSilentOrder(order);
    return false;
  }
  const int level = in.readUnsignedByte();
  const auto& used = isOwn ? order.materials : s.materials.items;  // an alert has made the order forgotten
  for (int i = 0; i < used.size(); i++) useUp(used[i], s.materials.counts[i]);
  // Cleared only after the loop, because used can refer to these very items.
  s.materials = {};
  GameScr::noteWork(*s.target, level);
  say(text(result == 1 ? "Nâng thành công: " : "Nâng thất bại: ", s.target->template_->name, " +", level));
  if (s.mustFinish) return enter(s, Phase::Restore, answerMs), true;
  enter(s, Phase::Prepare, phaseMs);
  // Set after enter, which clears nextAt. The delay is in seconds, so 3 gives 3000 ms and a
  // negative one counts as 0; an item that is done goes on without it.
  if (upgrade::isWanted(*s.target)) s.nextAt = now() + std::max(0, wanted().UpgradeDelay) * std::int64_t{1000};
  return true;
}

// ---- Afterwards
void finishItem(State& s) {
  // Switched off, the character stays where it is and isn't taken back.
  if (!isOn()) return reset(s);
  // Only an item that has reached its goal is followed by another. One that still wants upgrades
  // has run out of stones or was stopped, and the journey back begins.
  const bool isDone = !s.mustFinish && !upgrade::isWanted(*s.target);
  if (isDone && choose(s)) enter(s, Phase::Prepare, phaseMs);
  else goBack(s);
}

void restore(State& s) {
  clearPanel(s);
  const auto worn = wornAt(s.bodySlot);
  // Nothing is to be put on for an item from the bag, nor if the slot holds one of the same kind.
  if (s.bodySlot < 0 || isSameKind(s, worn)) return finishItem(s);
  if (worn) return stop(s, "ô trang bị đã được đổi thủ công; kiểm tra và mặc lại đồ.");
  Service::GetCurrent()->useItem(s.target->index);
  enter(s, Phase::PutOn, answerMs);
}

void waitForPutOn(State& s) {
  if (isSameKind(s, wornAt(s.bodySlot))) finishItem(s);
}

void goHome(State& s) {
  if (s.bodySlot >= 0 && !wornAt(s.bodySlot)) return enter(s, Phase::Restore, answerMs);  // it came off late
  s.nextAt = now() + stepMs;
  // In this mode the character stays at the smith's, where holdInVillage holds it while the auto
  // is on.
  if (wanted().UpgradeFarmMode == 1) return reset(s);
  if (TileMap::getMapId() != s.returnMap) {
    if (TileMap::travelTo(s.returnMap) == TileMap::Travel::NoWay) reset(s);
    return;
  }
  if (TileMap::getZoneId() == s.returnZone) return reset(s);
  // The zone is asked for every 3 seconds, but for 15 seconds at most: the minimum keeps later
  // requests from moving the deadline.
  s.deadline = std::min(s.deadline, now() + answerMs);
  s.nextAt = now() + zoneMs;
  Service::GetCurrent()->changeZone(s.returnZone);
}

void stayParked(State& s) {
  // As soon as the player has put on an item of this kind, the run ends in the usual way.
  if (s.bodySlot < 0 || isSameKind(s, wornAt(s.bodySlot))) finishItem(s);
  else if (!isOn()) reset(s);
}

// ---- One tick
void run(State& s) {
  switch (s.phase) {
    case Phase::Travel: return travel(s);
    case Phase::Prepare: return prepare(s);
    case Phase::TakeOff: return waitForTakeOff(s);
    case Phase::Staged: return send(s);
    case Phase::Restore: return restore(s);
    case Phase::PutOn: return waitForPutOn(s);
    case Phase::Return: return goHome(s);
    case Phase::Parked: return stayParked(s);
    // Result has nothing to do here; takeResult or the deadline ends it.
    default: return;
  }
}

// False: the target isn't there, or not yet.
bool followTarget(State& s) {
  // The very same object in the panel, the bag or its slot needs no search.
  if (isShown(s) || GameScr::isInBag(s.target) || isWorn(s)) return true;
  if (const auto item = findAgain(s)) {
    s.target = item;
    s.missingUntil = 0;
    if (s.phase == Phase::Result) findStonesAgain(s);
    return true;
  }
  // The first miss starts a wait of 5 seconds, during which goOn does nothing else.
  if (s.missingUntil == 0) s.missingUntil = now() + bagMs;
  if (now() < s.missingUntil) return false;
  // In these three phases no request for the item is out, so it can simply be chosen again. In the
  // others stop also blocks a new beginning, and reset keeps that.
  const bool hadBegun = s.phase != Phase::Travel && s.phase != Phase::Prepare && s.phase != Phase::Return;
  if (hadBegun) stop(s, "món đang xử lý chưa có trong dữ liệu vừa nhận; không gửi nâng lặp.");
  else say("Vị trí trang bị đã đổi, auto sẽ chọn lại từ đồ đang mặc/túi.");
  reset(s);
  return false;
}

void endWhenSwitchedOff(State& s) {
  // The phases not named below are left to finish by themselves, as an answer may be out or the
  // item on its way back; this flag then rules out a further attempt.
  s.mustFinish = true;
  if (s.phase != Phase::Travel && s.phase != Phase::Prepare && s.phase != Phase::Staged && s.phase != Phase::Return)
    return;
  // An item that is still worn or belongs in the bag can be dropped at once; one that was taken
  // off is put on first.
  if (s.bodySlot < 0 || isWorn(s)) reset(s);
  else if (s.phase != Phase::Return) enter(s, Phase::Restore, answerMs);
}

void endPhase(State& s) {
  // The extra minute after a stop has passed as well, so only the item remains to be put on.
  if (s.phase == Phase::Result && s.isStopped) return enter(s, Phase::Restore, answerMs);  // it won't come any more
  stop(s, "quá thời gian chờ; không gửi lặp thao tác. Kiểm tra thông báo server.");
}

void goOn(State& s) {
  const auto own = Char::ownChar();
  // Without a connection, during a map change or outside the main body, the bag and slots say
  // nothing about the target, so not even deadlines are looked at.
  if (!Session_ME::isCurrentConnected() || Char::isMapChangeRequested() || !own->isMainBody) return;
  if (own->charId != s.charId) {
    say("Auto nâng cấp: nhân vật đã đổi, đã hủy hành trình của nhân vật cũ.");
    // Without a target clearPanel finds nothing of its own, so the new character's panels stay
    // open.
    s.target = nullptr;
    return reset(s);
  }
  if (!followTarget(s)) return;
  if (!isOn()) endWhenSwitchedOff(s);
  // endWhenSwitchedOff may have reset the state a moment ago. While shopping, isShopping watches
  // the deadline itself.
  if (s.phase == Phase::Idle || isShopping(s)) return;
  if (s.deadline != 0 && now() >= s.deadline) return endPhase(s);
  if (now() >= s.nextAt) run(s);
}

AutoStep::Result stepUnderWay() {
  auto& s = state();
  if (s.phase == Phase::Idle) return AutoStep::GoOn;
  goOn(s);
  // Stays even in the tick that ends the upgrade; a new one can begin in the next.
  return AutoStep::Stay;
}
AutoStep::Result stepToBegin() {
  const bool canBegin = Session_ME::isCurrentConnected() && !Char::isMapChangeRequested() &&
                        Char::ownChar()->isMainBody && !AutoStoneRefine::IsBusy();
  return canBegin && begin(state()) ? AutoStep::Stay : AutoStep::GoOn;
}
// The player brings it what it needs.
AutoStep::Result holdInVillage() {
  const bool stays = isOn() && wanted().UpgradeFarmMode == 1 && TileMap::isVillageMap(TileMap::getMapId());
  return stays ? AutoStep::Stay : AutoStep::GoOn;
}
const AutoStep steps[] = {{AutoStep::UpgradeUnderWay, "equipment upgrade", stepUnderWay},
                          {AutoStep::Upgrade, "equipment upgrade", stepToBegin},
                          {AutoStep::UpgradeHold, "equipment upgrade", holdInVillage}};

// Answers from before the connection was lost never come.
void forgetAnswers() {
  auto& s = state();
  const bool isWaiting = s.phase == Phase::TakeOff || s.phase == Phase::Staged || s.phase == Phase::Result ||
                         s.phase == Phase::PutOn || s.shopping >= 0;
  // Travelling, preparing and returning wait for no answer unless something is being bought, so
  // they simply go on.
  if (!isWaiting) return;
  s.shopping = -1;
  s.materials = {};
  // Restore looks at the slot itself, so it works whether or not the item had come off before the
  // connection was lost.
  enter(s, Phase::Restore, answerMs);
}
const At backInGame(Moment::BackInGame, "equipment upgrade", forgetAnswers);

// Also holds on to the target, which would not be covered if it isn't among the reserved items.
const AutoLoot::Keep keep([](auto& item) { return upgrade::isReserved(item) || (item && item == state().target); });
const bool isAnswered = [] {
  GameScr::workshopAnswers.takesUpgrade = takeResult;
  return true;
}();

// The player sees it work, and can only close the panel: that switches it off.
bool guardPanel() {
  const auto close = GameScr::instance()->right;
  if (GameCanvas::pressedKeys()[closeKey] || mScreen::isCommandTapped(close)) {
    ClientSettings::getPreferences().AutoUpgradeEnabled = false;
    Handle::SaveSettings();
    // The phase is left alone here: a sent attempt still gets its answer, after which the item is
    // put on again.
    state().mustFinish = true;
    GameScr::closeAllPanels();
  }
  // All input is dropped, so that no key or tap moves the staged items before they are sent.
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  GameCanvas::clearPointer();
  return true;
}
const PanelInput input{{PanelInput::Alone, "equipment upgrade", AutoEquipmentUpgrade::IsPanelStaged, guardPanel}};
}  // namespace

namespace AutoEquipmentUpgrade {
bool IsActive() { return state().phase != Phase::Idle; }
// Stricter than IsActive: the panel must be open with this auto's own target in it.
bool IsPanelStaged() { return IsActive() && isShown(state()); }

int StagedQuantity(const Item& item) {
  const auto& [items, counts] = state().materials;
  if (IsPanelStaged())
    for (int i = 0; i < items.size(); i++)
      if (items[i] && &*items[i] == &item) return counts[i];
  return item.quantity;
}

std::string StatusText() {
  const auto& s = state();
  if (s.isStopped) return "Dừng: " + s.reason;
  if (s.phase == Phase::Result) return "Đang chờ server xác nhận kết quả nâng";
  return s.phase == Phase::Idle ? "Chờ bật auto và đủ đá" : "Đang nâng / mặc lại / về map";
}

int InsuranceBuyAmount(int kind) {
  const auto& amounts = wanted().UpgradeInsuranceBuyAmounts;
  // A list without exactly one amount per kind is ignored and 1 is bought. Otherwise 0 becomes 1
  // and 5000 becomes 999.
  return amounts.size() == int(upgrade::insurances.size()) ? std::clamp(amounts[kind], 1, 999) : 1;
}

void ClearStop() {
  auto& s = state();
  s.isStopped = false;
  s.reason.clear();
  s.missingUntil = 0;
  // A parked item gets another try at being put on, now with a deadline again.
  if (s.phase == Phase::Parked) enter(s, Phase::Restore, answerMs);
}
}  // namespace AutoEquipmentUpgrade
