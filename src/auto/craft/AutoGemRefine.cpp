#include "auto/craft/AutoGemRefine.h"

#include <algorithm>

#include "auto/AdvancedAuto.h"
#include "auto/AutoStep.h"
#include "auto/craft/item_refining.h"
#include "auto/craft/smith.h"
#include "game/workshop/gems.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "net/Session_ME.h"
#include "panel/items/item_info.h"
#include "platform/mFont.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/vetoes.h"

namespace {
constexpr int lowestGoal = 2;
constexpr int bestFed = 1;  // highest level of the gems that are fed; better ones are kept
constexpr int pauseMs = 250;

struct State {
  Ref<Item> target;                                  // the gem to improve, while a reply is awaited; otherwise null
  std::vector<std::pair<Ref<Item>, int>> materials;  // the gems that were sent, and their quantities
  std::int64_t sentAt = 0, nextAt = 0;
  bool isOverdue = false;
};
State& state() { return tab<State>(); }

void forget() {
  state() = {};
  state().nextAt = steadyMs() + pauseMs;
}

// True while a reply is awaited. When it is late, switches the feature off, because another request could use up more
// gems.
bool isAwaitingReply(State& s) {
  if (!s.target) return false;
  if (!(GameScr::findOwnItem(s.target->index) == s.target)) return forget(), false;  // the server has sent the bag anew
  if (s.isOverdue || steadyMs() < s.sentAt + smith::refinedMs) return true;
  s.isOverdue = true;
  ClientSettings::getPreferences().AutoGemRefine = false;
  ClientSettings::save();
  InfoMe::showSystemMessageStyled("Luyện ngọc: chưa nhận kết quả, đã tắt để tránh gửi trùng.", mFont::style11);
  return true;
}

bool canAct() {
  return AdvancedAuto::IsAnyAutoActive() && Session_ME::isCurrentConnected() && !awaited::isPending(awaited::Work);
}

bool isTarget(const Ref<Item>& item) {
  return GameScr::isInBag(item) && item->isKind34() && item->upgrade >= 1 && item->upgrade <= GameScr::highestGemLevel;
}

// Among the gems of the highest level, the one with the most points. Null until the server has sent the details of all
// these gems, because their points are unknown before.
Ref<Item> bestGem() {
  int level = 0;
  for (auto& item : Char::ownChar()->bag)
    if (isTarget(item)) level = std::max(level, item->upgrade);
  Ref<Item> best;
  bool areKnown = true;
  for (auto& item : Char::ownChar()->bag) {
    if (!isTarget(item) || item->upgrade != level) continue;
    if (!item->detailsLoaded) GameScr::askForDetails(*item), areKnown = false;
    else if (!best || GameScr::gemPoints(*item) > GameScr::gemPoints(*best)) best = item;
  }
  return areKnown ? best : nullptr;
}

void refine(State& s) {
  s.nextAt = steadyMs() + pauseMs;
  const auto target = bestGem();
  const int goal = std::clamp(ClientSettings::getPreferences().GemRefineLevel, lowestGoal, GameScr::highestGemLevel);
  if (!target || target->upgrade >= goal) return;
  const auto fed = GameScr::gemsToFeed(target, bestFed);
  if (fed.empty()) return;
  s.target = target;
  s.sentAt = steadyMs();
  for (auto& gem : fed) s.materials.emplace_back(gem, gem->quantity);
  Service::GetCurrent()->feedGem(target, fed);
  GameScr::placeOrderInBackground({.item = target, .materials = {}, .gem = nullptr});
}

AutoStep::Result tick() {
  auto& s = state();
  const bool isOff = !ClientSettings::getPreferences().AutoGemRefine || GameScr::getAutoGemSlot() >= 0;
  if (!isAwaitingReply(s) && !isOff && steadyMs() >= s.nextAt && canAct()) refine(s);
  return AutoStep::GoOn;
}

const AutoStep step(AutoStep::Inventory, "gem refining", tick);
const At linkEnded(Moment::ConnectionEnded, "gem refining", forget);
const Veto veto{Act::RefineGem, [] { return !AutoGemRefine::AllowPlayerRefining(); }};
}  // namespace

bool AutoGemRefine::IsAwaited() { return bool(state().target); }

void AutoGemRefine::TakeResult(int level) {
  const auto done = state();
  forget();
  GameScr::endOrder();
  if (!GameScr::isInBag(done.target)) return;
  for (auto& [gem, quantity] : done.materials)
    if (GameScr::isInBag(gem) && gem->quantity == quantity && --gem->quantity <= 0) GameScr::useUp(gem);
  GameScr::applyWorkResult(*done.target, level);
}

namespace AutoGemRefine {
void ForgetOverdue() {
  if (state().isOverdue) forget();
}
bool AllowPlayerRefining() {
  ForgetOverdue();
  return !IsAwaited();
}
}  // namespace AutoGemRefine
