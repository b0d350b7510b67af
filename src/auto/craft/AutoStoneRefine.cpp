#include "auto/craft/AutoStoneRefine.h"

#include <algorithm>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/Handle.h"
#include "auto/Tries.h"
#include "auto/craft/smith.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/steps/StepBeside.h"
#include "auto/steps/home.h"
#include "game/character/game_data.h"
#include "game/fight/auto_rules.h"
#include "game/workshop/order.h"
#include "game/workshop/upgrade_rules.h"
#include "map/TileMap.h"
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
using namespace smith;
constexpr int atOnce = 4, lowestGoal = 7, highestGoal = 12;
constexpr int stepMs = 1000, dyingMs = 8000;

enum class Phase { Idle, ToVillage, ToSmith, Refine, Result };

struct State {
  Phase phase = Phase::Idle;
  std::int64_t nextAt = 0, deadline = 0;
  GameScr::Items stones;  // sent
  Tries trips;            // to the smith; rests when the server didn't answer there, until the player changes something
};
State& state() { return tab<State>(); }
std::int64_t now() { return steadyMs(); }
bool isOn() { return ClientSettings::getPreferences().AutoLuyenDaCap; }

void enter(State& s, Phase phase, int ms = phaseMs) {
  s.phase = phase;
  s.nextAt = 0;
  s.deadline = now() + ms;
}

void finish(State& s) {
  TileMap::stopTravel();
  s.phase = Phase::Idle;
}

void pause(State& s, const std::string& why) {
  s.trips.rest();
  InfoMe::showSystemMessage("Auto luyện đá tạm dừng: " + why);
}

// Four single ones of a kind, the best kind first; none: empty. Stacks are left alone.
GameScr::Items findStones() {
  const int goal = std::clamp(ClientSettings::getPreferences().LuyenDaCap, lowestGoal, highestGoal);
  for (int kind = goal - 2; kind >= 0; kind--) {
    GameScr::Items stones(atOnce);
    int found = 0;
    for (auto& item : Char::ownChar()->bag)
      if (item && item->template_->templateId == kind && item->quantity == 1 && found < atOnce) stones[found++] = item;
    if (found == atOnce) return stones;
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

// Empty: nothing.
std::string obstacle(const GameScr::Items& stones) {
  if (const auto loss = AdvancedAuto::LossOfLeaving(); !loss.empty()) return loss;
  const auto cost = GameScr::entryOf(GameScr::stoneRefineCosts, stones[0]->template_->templateId + 1);
  if (!cost) return "máy chủ chưa gửi bảng giá.";
  const bool isReady = *cost >= 0 && canPay(*cost) && Char::countFreeBagSlots() > 0;
  return isReady ? "" : "thiếu xu/yên hoặc cần 1 ô hành trang trống.";
}

bool begin(State& s) {
  if (!isOn() || s.trips.isResting() || now() < s.nextAt || Handle::GetRunning<AutoFoundBoss>()) return false;
  s.nextAt = now() + lookMs;
  const auto stones = findStones();
  if (stones.empty()) return false;
  if (const auto why = obstacle(stones); !why.empty()) return Handle::NoteWait("chưa luyện đá: " + why), false;
  leaveHome();
  enter(s, Phase::ToVillage);
  return true;
}

// ---- On the way
void travel(State& s, int map) {
  if (TileMap::travelTo(map) != TileMap::Travel::NoWay) return;
  pause(s, "không có đường tới thợ rèn.");
  finish(s);
}

// Death is the shortest way there. A character that doesn't die walks.
void goToVillage(State& s) {
  const bool mayStillDie = now() < s.deadline - phaseMs + dyingMs;
  if (Char::findNearestNpc(NpcId::smith)) s.phase = Phase::ToSmith, s.nextAt = 0;
  else if (!Char::isOnPeacefulMap() && mayStillDie && !TileMap::isTravelling()) Handle::Suicide();
  else travel(s, MapId::smithVillage);
}

void goToSmith(State& s) {
  const auto npc = Char::findNearestNpc(NpcId::smith);
  if (!npc) s.phase = Phase::ToVillage;
  else if (StepBeside(npc->x, npc->y, reach)) enter(s, Phase::Refine);
}

// ---- At the smith
void refine(State& s) {
  if (awaited::is(awaited::SortedBag)) return;  // it would come to nothing
  if (awaited::is(awaited::Work)) return;       // the answer to the player's own would be taken for this one's
  const auto stones = findStones();
  if (stones.empty()) return finish(s);
  if (const auto why = obstacle(stones); !why.empty()) {  // the character comes again as soon as that is there
    InfoMe::showSystemMessage("Auto luyện đá dừng: " + why);
    return finish(s);
  }
  s.stones = stones;
  enter(s, Phase::Result, answerMs);
  if (AdvancedAuto::GetStoneMoneyMode() == AdvancedAuto::Xu) Service::GetCurrent()->refineStonesXu(stones);
  else Service::GetCurrent()->refineStonesYen(stones);
  GameScr::placeSilentOrder({.item = nullptr, .materials = stones, .gem = nullptr});
}

void endPhase(State& s) {
  if (s.phase == Phase::Result && s.trips.isResting()) return finish(s);  // the answer won't come any more
  pause(s, "quá thời gian chờ. Kiểm tra kết nối/hành trang.");
  if (s.phase == Phase::Result) s.deadline = now() + lateAnswerMs;
  else finish(s);
}

void run(State& s) {
  s.nextAt = now() + stepMs;
  switch (s.phase) {
    case Phase::ToVillage: return goToVillage(s);
    case Phase::ToSmith: return goToSmith(s);
    case Phase::Refine: return refine(s);
    default: return;
  }
}

// By the player: an answer is still waited for.
void endRun(State& s) {
  if (s.phase != Phase::Idle && s.phase != Phase::Result) finish(s);
}

const AutoStep step(AutoStep::StoneRefine, "stone refining", AutoStoneRefine::Tick);

// The answer from before the connection was lost never comes.
void refineAnew() {
  if (state().phase == Phase::Result) enter(state(), Phase::Refine);
}
void waitForPlayer() { state().deadline = std::max(state().deadline, now() + phaseMs); }
const At moments[] = {{Moment::BackInGame, "stone refining", refineAnew},
                      {Moment::PlayerAtIt, "stone refining", waitForPlayer}};
}  // namespace

bool AutoStoneRefine::TakeResult(const Ref<Item>& stone, bool isSuccess) {
  auto& s = state();
  if (s.phase != Phase::Result || !GameScr::isStone(stone)) return false;
  for (auto& used : s.stones) GameScr::useUp(used);
  Char::ownChar()->bag[stone->index] = stone;
  InfoMe::showSystemMessage((isSuccess ? "Luyện đá thành công: " : "Luyện đá thất bại: ") + stone->template_->name);
  enter(s, Phase::Refine);
  s.nextAt = now() + stepMs;
  if (!isOn() || s.trips.isResting()) finish(s);
  return true;
}

namespace AutoStoneRefine {
bool IsBusy() { return state().phase != Phase::Idle; }

AutoStep::Result Tick() {
  auto& s = state();
  if (!isOn()) s.trips = {};
  if (!Handle::GetCurrentAuto()) {
    endRun(s);
    if (now() >= s.deadline) s.phase = Phase::Idle;
    return AutoStep::GoOn;
  }
  if (!isOn()) endRun(s);
  if (s.phase == Phase::Idle && !begin(s)) return AutoStep::GoOn;
  if (Session_ME::isCurrentConnected() && !Char::isMapChangeRequested()) {
    if (now() >= s.deadline) endPhase(s);
    else if (now() >= s.nextAt) run(s);
  }
  const bool standsAtSmith = s.phase == Phase::Refine || s.phase == Phase::Result;
  if (s.phase == Phase::Idle) return AutoStep::GoOn;
  Handle::NoteWait("đi luyện đá");
  return standsAtSmith ? AutoStep::Stay : AutoStep::Hold;
}

void ClearPause() {
  state().trips = {};
  if (state().phase != Phase::Result) state().nextAt = 0;
}
}  // namespace AutoStoneRefine
