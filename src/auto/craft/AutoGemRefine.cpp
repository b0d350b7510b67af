#include "auto/craft/AutoGemRefine.h"

#include <algorithm>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "auto/Auto.h"
#include "auto/Handle.h"
#include "auto/PlayerAsked.h"
#include "game/character/auto_items.h"
#include "game/fight/auto_attack.h"
#include "game/items/item_info.h"
#include "game/panel/panel_state.h"
#include "game/screen/screen_tables.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "game/workshop/upgrade_rules.h"
#include "net/Session_ME.h"
#include "platform/mFont.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
constexpr int refineMode = 1, pointsOption = 104;
constexpr int lowestGoal = 2, highestGoal = 10;
constexpr int pauseMs = 250, answerMs = 8000;

struct State {
  Ref<Item> target;                                  // while its answer is awaited
  std::vector<std::pair<Ref<Item>, int>> materials;  // and how many lay there
  std::int64_t sentAt = 0, nextAt = 0;
  bool isOverdue = false;
};
State& state() { return tab<State>(); }

void forget() {
  state() = {};
  state().nextAt = steadyMs() + pauseMs;
}

bool isWatching(State& s) {
  if (!s.target) return false;
  if (!(GameScr::ownItem(s.target->index) == s.target)) return forget(), false;  // the bag has come anew
  if (s.isOverdue || steadyMs() < s.sentAt + answerMs) return true;
  s.isOverdue = true;
  ClientSettings::getPreferences().AutoGemRefine = false;
  Handle::SaveSettings();
  InfoMe::showSystemMessageStyled("Luyện ngọc: chưa nhận kết quả, đã tắt để tránh gửi trùng.", 20, mFont::style11);
  return true;
}

bool canAct() {
  const bool isPlaying = Handle::GetRunning<Auto>() || GameScr::getAutoAttackState() > 0 || GameScr::getIsTuDanh();
  const auto own = Char::peekOwnChar();
  if (!isPlaying || !own || Auto::IsCharDead(*own) || GameCanvas::isLoading() || IsPlayerAsked()) return false;
  return Session_ME::isCurrentConnected() && !GameScr::getIsTradePanel() && !GameScr::getIsGemRefinePanel() &&
         !GameScr::getIsGemSocketPanel() && !GameScr::getIsGemCutPanel() && !GameScr::getIsGemRemovePanel();
}

int pointsOf(const Item& gem) { return GameScr::optionOf(gem, pointsOption).value_or(0); }
bool isGem(const Ref<Item>& item) { return GameScr::isInBag(item) && item->isKind34(); }

bool isTarget(const Ref<Item>& item) { return isGem(item) && item->upgrade >= 1 && item->upgrade <= highestGoal; }

// Their points are among their details. Nothing: those of one haven't come yet.
Ref<Item> bestGem() {
  int level = 0;
  for (auto& item : Char::ownChar()->bag)
    if (isTarget(item)) level = std::max(level, item->upgrade);
  Ref<Item> best;
  bool areKnown = true;
  for (auto& item : Char::ownChar()->bag) {
    if (!isTarget(item) || item->upgrade != level) continue;
    if (!item->detailsLoaded) GameScr::askForDetails(*item), areKnown = false;
    else if (!best || pointsOf(*item) > pointsOf(*best)) best = item;
  }
  return areKnown ? best : nullptr;
}

void refine(State& s) {
  s.nextAt = steadyMs() + pauseMs;
  const auto target = bestGem();
  const int goal = std::clamp(ClientSettings::getPreferences().GemRefineLevel, lowestGoal, highestGoal);
  if (!target || target->upgrade >= goal) return;
  const int need = std::max(1, GameScr::gemSteps.at(std::size_t(target->upgrade)).first - pointsOf(*target) + 1);
  State next{.target = target, .sentAt = steadyMs()};
  std::vector<Ref<Item>> materials;
  int sum = 0;
  for (auto& item : Char::ownChar()->bag) {
    if (sum >= need || !isGem(item) || item == target || item->upgrade != 1) continue;
    materials.push_back(item);
    next.materials.emplace_back(item, item->quantity);
    sum += GameScr::gemSteps[1].second;
  }
  if (materials.empty()) return;
  s = next;
  Service::GetCurrent()->refineGem(refineMode, nullptr, target, {materials.begin(), materials.end()}, false);
}

void tick() {
  auto& s = state();
  const bool isOff = !ClientSettings::getPreferences().AutoGemRefine || GameScr::getAutoGemSlot() >= 0;
  if (isWatching(s) || isOff || steadyMs() < s.nextAt || !canAct()) return;
  refine(s);
}

const At moments[] = {{Moment::TabTick, "gem refining", tick}, {Moment::LinkEnded, "gem refining", forget}};
}  // namespace

bool AutoGemRefine::IsAwaited() { return bool(state().target); }

void AutoGemRefine::TakeResult(int level) {
  const auto done = state();
  forget();
  if (!GameScr::isInBag(done.target)) return;
  for (auto& [gem, quantity] : done.materials)
    if (GameScr::isInBag(gem) && gem->quantity == quantity && --gem->quantity <= 0) GameScr::useUp(gem);
  GameScr::noteWork(*done.target, level);
}

namespace AutoGemRefine {
bool MakeWay() {
  if (state().target && !state().isOverdue) return false;
  if (state().target) forget();
  return true;
}
}  // namespace AutoGemRefine
