#include "auto/craft/AutoStoneRefine.h"

#include <algorithm>

#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/Handle.h"
#include "auto/craft/smith.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/steps/MoveNextTo.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "game/workshop/order.h"
#include "game/workshop/upgrade_rules.h"
#include "net/Session_ME.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace smith;
constexpr int stonesAtOnce = 4, lowestGoal = 7, highestGoal = 12;
constexpr int stepMs = 1000, dyingMs = 8000;
constexpr auto timeoutText = "quá thời gian chờ. Kiểm tra kết nối/hành trang.";

struct State {
  AutoStep::Result doing = AutoStep::GoOn;  // result of the last step; GoOn: no refining is under way
  GameScr::Items sent;                      // the stones of a request that has no reply yet
  std::int64_t nextAt = 0, deadline = 0;
  // Trips to the smith: none for ten minutes after a failure, or until the player changes a setting.
  RetryLimit trips;
};
State& state() { return tab<State>(); }
std::int64_t now() { return steadyMs(); }
bool isOn() { return ClientSettings::getPreferences().AutoLuyenDaCap && Handle::GetCurrentAuto(); }

void pause(State& s, const std::string& why) {
  s.trips.rest();
  InfoMe::showSystemMessage("Auto luyện đá tạm dừng: " + why);
}

// Four stones of the same level, below the wanted one and as high as possible. Empty: no level has four. Stones in
// stacks don't count. The item template of a stone is its level - 1.
GameScr::Items findStones() {
  const int goal = std::clamp(ClientSettings::getPreferences().LuyenDaCap, lowestGoal, highestGoal);
  for (int kind = goal - 2; kind >= 0; kind--) {
    GameScr::Items stones(stonesAtOnce);
    int found = 0;
    for (auto& item : Char::ownChar()->bag)
      if (item && item->template_->templateId == kind && item->quantity == 1 && found < stonesAtOnce)
        stones[found++] = item;
    if (found == stonesAtOnce) return stones;
  }
  return {};
}

bool canPay(int cost) {
  const auto own = Char::ownChar();
  switch (AdvancedAuto::GetStoneMoneyMode()) {
    case AdvancedAuto::Yen: return own->yen >= cost;
    case AdvancedAuto::Xu: return own->coins >= cost;
    default: return GameScr::canPay(cost);
  }
}

// The reason why refining can't start, as a text for the player; empty: it can start.
std::string obstacle(const GameScr::Items& stones) {
  if (const auto loss = AdvancedAuto::WhyNotToLeave(); !loss.empty()) return loss;
  const auto cost = GameScr::tableEntry(GameScr::stoneRefineCosts, stones[0]->template_->templateId + 1);
  if (!cost) return "máy chủ chưa gửi bảng giá.";
  const bool isReady = *cost >= 0 && canPay(*cost) && Char::countFreeBagSlots() > 0;
  return isReady ? "" : "thiếu xu/yên hoặc cần 1 ô hành trang trống.";
}

bool tryToBegin(State& s) {
  if (s.trips.isResting() || Handle::GetRunning<AutoFoundBoss>()) return false;
  const auto stones = findStones();
  if (stones.empty()) return false;
  if (const auto why = obstacle(stones); !why.empty()) return Handle::ShowWaitReason("chưa luyện đá: " + why), false;
  onLeavingHome();
  s.deadline = now() + stuckMs;
  return true;
}

// Does one step on the way to the smith. True: the character is there. Dying is the quickest way to a village; if the
// character is still alive after 8 s, it walks.
bool stepToSmith(State& s) {
  if (const auto npc = Char::findNearestNpc(NpcId::smith)) return MoveNextTo(npc->x, npc->y, reach);
  const bool mayStillDie = now() < s.deadline - stuckMs + dyingMs;
  if (!Char::isOnPeacefulMap() && mayStillDie && !TileMap::isTravelling()) Handle::Suicide();
  else if (TileMap::travelTo(MapId::smithVillage) == TileMap::Travel::NoWay) pause(s, "không có đường tới thợ rèn.");
  return false;
}

void refine(State& s, const GameScr::Items& stones) {
  s.sent = stones;
  s.deadline = now() + answerMs;
  if (AdvancedAuto::GetStoneMoneyMode() == AdvancedAuto::Xu) Service::GetCurrent()->refineStonesXu(stones);
  else Service::GetCurrent()->refineStonesYen(stones);
  GameScr::placeOrderInBackground({.item = nullptr, .materials = stones, .gem = nullptr});
}

// True while the server's reply is awaited. When it is late, tells the player and waits another minute, because it may
// still come.
bool isAwaitingReply(State& s) {
  if (s.sent.empty()) return false;
  if (now() < s.deadline) return true;
  if (s.trips.isResting() || !isOn()) return false;
  pause(s, timeoutText);
  s.deadline = now() + lateAnswerMs;
  return true;
}

// Does the next step: goes to the smith or sends the stones. GoOn: the refining has ended.
AutoStep::Result doNextStep(State& s) {
  if (isAwaitingReply(s)) return AutoStep::Stay;
  const auto stones = findStones();
  if (!isOn() || s.trips.isResting() || stones.empty()) return AutoStep::GoOn;
  if (now() >= s.deadline) return pause(s, timeoutText), AutoStep::GoOn;
  if (!stepToSmith(s)) return AutoStep::Hold;
  // Requests fail while the server sorts the bag. While the player's own request at the smith's has no reply, don't
  // send another: the replies would be confused.
  if (awaited::isPending(awaited::SortedBag) || awaited::isPending(awaited::Work)) return AutoStep::Stay;
  if (const auto why = obstacle(stones); !why.empty()) {  // refining starts again when nothing is missing
    InfoMe::showSystemMessage("Auto luyện đá dừng: " + why);
    return AutoStep::GoOn;
  }
  refine(s, stones);
  return AutoStep::Stay;
}

const AutoStep step(AutoStep::StoneRefine, "stone refining", AutoStoneRefine::Tick);

void extendDeadline() { state().deadline = std::max(state().deadline, now() + stuckMs); }
// After a reconnect, the reply to an earlier request never comes, so forget that request.
void forgetRequest() {
  state().sent = {};
  extendDeadline();
}
const At moments[] = {{Moment::Reconnected, "stone refining", forgetRequest},
                      {Moment::PlayerActive, "stone refining", extendDeadline}};
}  // namespace

bool AutoStoneRefine::TakeResult(const Ref<Item>& stone, bool isSuccess) {
  auto& s = state();
  if (s.sent.empty() || !GameScr::isStone(stone)) return false;
  for (auto& used : std::exchange(s.sent, {})) GameScr::useUp(used);
  Char::ownChar()->bag[stone->index] = stone;
  InfoMe::showSystemMessage((isSuccess ? "Luyện đá thành công: " : "Luyện đá thất bại: ") + stone->template_->name);
  s.nextAt = now() + stepMs;
  s.deadline = now() + stuckMs;
  return true;
}

namespace AutoStoneRefine {
bool IsBusy() { return state().doing != AutoStep::GoOn; }

AutoStep::Result Tick() {
  auto& s = state();
  if (!ClientSettings::getPreferences().AutoLuyenDaCap) s.trips = {};
  if (!IsBusy() && !isOn()) return AutoStep::GoOn;
  if (Session_ME::isCurrentConnected() && !Char::isMapChangeRequested() && now() >= s.nextAt) {
    const bool isUnderWay = IsBusy() || tryToBegin(s);
    s.nextAt = now() + (isUnderWay ? stepMs : lookMs);
    if (isUnderWay) s.doing = doNextStep(s);
    if (isUnderWay && !IsBusy()) s.sent = {}, TileMap::stopTravel();
  }
  if (!IsBusy() || !Handle::GetCurrentAuto()) return AutoStep::GoOn;
  Handle::ShowWaitReason("đi luyện đá");
  return s.doing;
}

void ClearPause() {
  state().trips = {};
  state().nextAt = 0;
}
}  // namespace AutoStoneRefine
