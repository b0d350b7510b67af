#include "auto/quests/AutoDeduvevQuest.h"

#include <algorithm>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/quests/AutoTaThu.h"
#include "auto/quests/AutoTask.h"
#include "auto/travel.h"
#include "base/text.h"
#include "game/fight/focus.h"
#include "requests/Service.h"
#include "requests/reply_timeout.h"
#include "tiles/TileMap.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/kinds.h"
#include "world/vetoes.h"

namespace {
using namespace AutoDeduvevQuest;
constexpr int askMs = 1500;

struct Visit {  // a visit to the quest master, for a mode or for a journey to the map of the daily task
  Ref<Auto> owner;
  Quest quest = Daily;
  Choice choice = Take;
  int taskMap = -1;  // the map to which the character travels for its task; -1: a mode has asked for the visit
  int map = -1, zone = -1;
  bool operator==(const Visit&) const = default;
};
struct State {
  enum { endsWithCharacter };
  enum Step { Idle, AskedForMenu, ChoseQuest, HasChosen } step = Idle;
  Visit visit;
  std::int64_t until = 0, nextAsk = 0;
  RetryLimit tries;
};

bool isModeOf(Quest quest) { return quest == Daily ? AutoNVHN::IsRunning() : AutoTaThu::IsRunning(); }

bool isValid(const Visit& visit) {
  if (!(visit.owner == Handle::GetCurrentAuto())) return false;
  if (visit.taskMap < 0) return isModeOf(visit.quest);
  const auto order = Char::findTaskOrder(Daily);
  return order && order->mapId == visit.taskMap && TileMap::isTravelling();
}

bool isUsingQuestMaster() {
  const auto& s = tab<State>();
  const bool isJourney = s.step != State::Idle && s.visit.taskMap >= 0 && steadyMs() < s.until && isValid(s.visit);
  return isModeOf(Daily) || isModeOf(BeastHunt) || isJourney;
}

// Goes to the quest master and requests the menu. True: a request is under way.
bool requestMenu(Quest quest, Choice choice, int taskMap) {
  auto& s = tab<State>();
  const auto own = Char::ownChar();
  if (Auto::IsCharDead(*own) || GameCanvas::isLoading() || Char::isMapChangeRequested()) return false;
  const Visit visit{Handle::GetCurrentAuto(), quest, choice, taskMap, TileMap::getMapId(), TileMap::getZoneId()};
  if (s.step != State::Idle && s.visit == visit && steadyMs() < s.until) return true;
  const auto npc = Char::findNearestNpc(NpcId::questMaster);
  if (!npc || steadyMs() < s.nextAsk) return false;
  if (!(s.visit.owner == visit.owner)) s.tries = RetryLimit();
  // Count only the tries of a mode, because a journey gives up by itself.
  const auto next = taskMap < 0 ? s.tries.next(askMs, AutoTask::Progress()) : RetryLimit::Ask;
  if (next == RetryLimit::GiveUp) Handle::GiveUp();
  if (next != RetryLimit::Ask) return false;
  Char::stepTo(npc->x, npc->y);
  GameScr::selectNpc(npc);
  s.step = State::AskedForMenu;
  s.visit = visit;
  s.until = steadyMs() + reply_timeout::ms;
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
const char* captionOf(Choice choice) { return choice == Take ? "Nhận" : choice == Finish ? "Hoàn thành" : "Đi làm NV"; }

bool isChoiceMenu(const MyVector<Command>& menu) {
  constexpr const char* all[] = {"Nhận", "Hủy", "Hoàn thành", "Đi làm NV"};
  return std::ranges::all_of(all, [&](auto caption) { return findEntry(menu, caption) >= 0; });
}

bool isThere(const Visit& visit) {
  return !Auto::IsCharDead(*Char::ownChar()) && visit.map == TileMap::getMapId() && visit.zone == TileMap::getZoneId();
}

bool isExpected(const State& s) {
  const auto npc = Char::ownChar()->npcFocus.get();
  return isValid(s.visit) && isThere(s.visit) && steadyMs() < s.until && npc &&
         npc->template_->npcTemplateId == NpcId::questMaster;
}

// Called if the menu doesn't have the expected entry. The player can then answer the menu, and for some seconds no new
// one is requested.
bool leaveToPlayer(State& s) {
  Handle::NoteServerText("menu không có mục cần chọn");
  s.step = State::Idle;
  s.nextAsk = steadyMs() + ClientAutoFlow::choiceMs;
  return false;
}

const Veto veto{Act::TalkToNpc, [] {
                  const auto npc = Char::ownChar()->npcFocus.get();
                  return npc && holdsNpcMenu(npc->template_->npcTemplateId);
                }};
}  // namespace

void AutoDeduvevQuest::OnNpcSpeech(int npc, const std::string& speech) {
  if (npc != NpcId::questMaster) return;
  const auto mode = Handle::GetCurrentAuto();
  if (const auto daily = as<AutoNVHN>(mode)) daily->ReadTaskCount(speech);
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
    // If the mode that has asked for the menu is over, or the character is elsewhere, don't show the menu to the
    // player.
    const bool hasGone = !(s.visit.owner == Handle::GetCurrentAuto()) || !isThere(s.visit);
    return std::exchange(s.step, State::Idle) != State::HasChosen && hasGone && steadyMs() < s.until;
  }
  const int quest = findEntry(menu, captionOf(s.visit.quest));
  int entry = quest;
  if (s.step == State::ChoseQuest) {
    if (quest >= 0) return true;  // the first menu again: ignore it
    entry = isChoiceMenu(menu) ? findEntry(menu, captionOf(s.visit.choice)) : -1;
  } else if (s.step != State::AskedForMenu) {
    return false;
  }
  if (entry < 0) return leaveToPlayer(s);
  s.step = s.step == State::AskedForMenu ? State::ChoseQuest : State::HasChosen;
  s.until = steadyMs() + reply_timeout::ms;
  Service::GetCurrent()->selectNpcOption(NpcId::questMaster, entry, -1);
  return true;
}

namespace AutoDeduvevQuest {
bool Request(Quest quest, Choice choice) { return isModeOf(quest) && requestMenu(quest, choice, -1); }

bool OnTravelToTaskMap(int map) {
  const auto order = Char::findTaskOrder(Daily);
  if (!order || order->mapId != map || !Handle::GetCurrentAuto()) return isUsingQuestMaster();
  requestMenu(Daily, GoToTask, map);
  return true;
}

bool holdsNpcMenu(int npcTemplate) { return npcTemplate == NpcId::questMaster && isUsingQuestMaster(); }
}  // namespace AutoDeduvevQuest
