#include "auto/quests/AutoDeduvevQuest.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/quests/AutoTaThu.h"
#include "auto/quests/AutoTask.h"
#include "base/text.h"
#include "map/TileMap.h"
#include "map/travel.h"
#include "requests/Service.h"
#include "requests/patience.h"
#include "ui/Command.h"
#include "world/Char.h"
#include "world/Npc.h"
#include "world/Task.h"
#include "world/kinds.h"

namespace {
using namespace AutoDeduvevQuest;
constexpr int askMs = 1500;

struct Wish {  // what to do at the quest master: for a mode, or for a journey to the map of the daily task
  Ref<Auto> owner;
  Quest quest = Daily;
  Deed action = Take;
  int taskMap = -1;  // for a journey; otherwise -1
  int map = -1, zone = -1;
  bool operator==(const Wish&) const = default;
};
struct State {
  enum { endsWithCharacter };
  enum Step { Idle, AskedForMenu, ChoseQuest, ChoseAction } step = Idle;
  Wish wish;
  std::int64_t until = 0, nextAsk = 0;
  RetryLimit tries;
};

bool isModeOf(Quest quest) { return quest == Daily ? AutoNVHN::IsRunning() : AutoTaThu::IsRunning(); }

bool isValid(const Wish& wish) {
  if (!(wish.owner == Handle::GetCurrentAuto())) return false;
  if (wish.taskMap < 0) return isModeOf(wish.quest);
  const auto order = Char::findTaskOrder(Daily);
  return order && order->mapId == wish.taskMap && TileMap::isTravelling();
}

bool isHandling() {
  const auto& s = tab<State>();
  const bool isJourney = s.step != State::Idle && s.wish.taskMap >= 0 && steadyMs() < s.until && isValid(s.wish);
  return isModeOf(Daily) || isModeOf(BeastHunt) || isJourney;
}

// Goes to the quest master and requests the menu. True: a request is under way.
bool ask(Quest quest, Deed action, int taskMap) {
  auto& s = tab<State>();
  const auto own = Char::ownChar();
  if (Auto::IsCharDead(*own) || GameCanvas::isLoading() || Char::isMapChangeRequested()) return false;
  const Wish wish{Handle::GetCurrentAuto(), quest, action, taskMap, TileMap::getMapId(), TileMap::getZoneId()};
  if (s.step != State::Idle && s.wish == wish && steadyMs() < s.until) return true;
  const auto npc = Char::findNearestNpc(NpcId::questMaster);
  if (!npc || steadyMs() < s.nextAsk) return false;
  if (!(s.wish.owner == wish.owner)) s.tries = RetryLimit();
  // A journey gives up by itself.
  const auto next = taskMap < 0 ? s.tries.next(askMs, AutoTask::Progress()) : RetryLimit::Ask;
  if (next == RetryLimit::GiveUp) Handle::GiveUp();
  if (next != RetryLimit::Ask) return false;
  Char::stepTo(npc->x, npc->y);
  Char::selectNpc(npc);
  s.step = State::AskedForMenu;
  s.wish = wish;
  s.until = steadyMs() + patience::answerMs;
  Service::GetCurrent()->requestNpcMenu(NpcId::questMaster);
  return true;
}

// ---- The menus
int findEntry(const MyVector<Command>& menu, const std::string& caption) {
  const auto it = std::ranges::find_if(
      menu, [&](auto& entry) { return entry && toLower(composed(trim(entry->caption))) == toLower(caption); });
  return it == menu.end() ? -1 : int(it - menu.begin());
}

const char* captionOf(Quest quest) { return quest == Daily ? "NV mỗi ngày" : "NV Truy bắt Tà Thú"; }
const char* captionOf(Deed action) { return action == Take ? "Nhận" : action == Finish ? "Hoàn thành" : "Đi làm NV"; }

bool isActionMenu(const MyVector<Command>& menu) {
  constexpr const char* all[] = {"Nhận", "Hủy", "Hoàn thành", "Đi làm NV"};
  return std::ranges::all_of(all, [&](auto caption) { return findEntry(menu, caption) >= 0; });
}

bool isThere(const Wish& wish) {
  return !Auto::IsCharDead(*Char::ownChar()) && wish.map == TileMap::getMapId() && wish.zone == TileMap::getZoneId();
}

bool isExpected(const State& s) {
  const auto npc = Char::ownChar()->npcFocus.get();
  return isValid(s.wish) && isThere(s.wish) && steadyMs() < s.until && npc &&
         npc->template_->npcTemplateId == NpcId::questMaster;
}

// Called if the menu doesn't have the expected entry. Lets the player answer it, with a pause for that.
bool leaveToPlayer(State& s) {
  Handle::Hear("menu không có mục cần chọn");
  s.step = State::Idle;
  s.nextAsk = steadyMs() + ClientAutoFlow::choiceMs;
  return false;
}

}  // namespace

void AutoDeduvevQuest::Hear(int npc, const std::string& speech) {
  if (npc != NpcId::questMaster) return;
  const auto mode = Handle::GetCurrentAuto();
  if (const auto daily = as<AutoNVHN>(mode)) daily->Hear(speech);
  const auto heard = toLower(speech);
  const auto isSaid = [&](const char* words) { return heard.find(toLower(words)) != std::string::npos; };
  const bool isOver = isModeOf(BeastHunt) && isSaid("Nhiệm vụ truy bắt tà thú của ngày hôm nay đã hết");
  const bool isTooYoung = (isModeOf(Daily) || isModeOf(BeastHunt)) && isSaid("đạt cấp ") && isSaid(" rồi quay lại");
  if (!isOver && !isTooYoung) return;
  tab<State>().step = State::Idle;
  Handle::Finish(speech);
}

bool AutoDeduvevQuest::AnswerMenu(const MyVector<Command>& menu) {
  auto& s = tab<State>();
  if (s.step == State::Idle) return false;
  if (!isExpected(s)) {
    // The mode that has asked for the menu is over, or the character has moved: don't show it to the player.
    const bool hasGone = !(s.wish.owner == Handle::GetCurrentAuto()) || !isThere(s.wish);
    return std::exchange(s.step, State::Idle) != State::ChoseAction && hasGone && steadyMs() < s.until;
  }
  const int quest = findEntry(menu, captionOf(s.wish.quest));
  int entry = quest;
  if (s.step == State::ChoseQuest) {
    if (quest >= 0) return true;  // the first menu has come twice
    entry = isActionMenu(menu) ? findEntry(menu, captionOf(s.wish.action)) : -1;
  } else if (s.step != State::AskedForMenu) {
    return false;
  }
  if (entry < 0) return leaveToPlayer(s);
  s.step = s.step == State::AskedForMenu ? State::ChoseQuest : State::ChoseAction;
  s.until = steadyMs() + patience::answerMs;
  Service::GetCurrent()->selectNpcOption(NpcId::questMaster, entry, -1);
  return true;
}

namespace AutoDeduvevQuest {
bool Request(Quest quest, Deed action) { return isModeOf(quest) && ask(quest, action, -1); }

bool TakesOver(int map) {
  const auto order = Char::findTaskOrder(Daily);
  if (!order || order->mapId != map || !Handle::GetCurrentAuto()) return isHandling();
  ask(Daily, Leave, map);
  return true;
}

bool holdsNpcMenu(int npcTemplate) { return npcTemplate == NpcId::questMaster && isHandling(); }
}  // namespace AutoDeduvevQuest
