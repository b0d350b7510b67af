#include "auto/quests/As10.h"

#include <algorithm>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/chat/ChatCommand.h"
#include "auto/quests/AutoTask.h"
#include "auto/travel.h"
#include "base/text.h"
#include "game/fight/focus.h"
#include "requests/Service.h"
#include "requests/reply_timeout.h"
#include "tiles/TileMap.h"
#include "ui/Command.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"

namespace {
constexpr int outcomeMs = 4000, restMs = 500;

struct State {
  enum { endsWithCharacter };
  enum Phase { Idle, AwaitsMenu, AwaitsOptions, HasChosen } phase = Idle;
  int npc = -1, map = -1, zone = -1;
  As10::Choice choice = As10::TakeOrFinish;
  bool takesTask = false;
  std::pair<int, int> chosenAt = {};  // the task and its step at the time of the choice
  Ref<Auto> mode;
  std::int64_t until = 0;
};

// The running task mode while the character does its first tasks; null: that mode doesn't run, or they are done.
Ref<AutoTask> firstTaskMode() {
  const auto mode = Handle::GetRunning<AutoTask>();
  return mode && Char::ownChar()->taskId <= AutoTask::lastFirstTask ? mode : Ref<AutoTask>();
}

bool isThere(const State& s) {
  return !Auto::IsCharDead(*Char::ownChar()) && s.map == TileMap::getMapId() && s.zone == TileMap::getZoneId();
}

bool isPending(const State& s) {
  const auto mode = firstTaskMode();
  if ((s.phase != State::AwaitsMenu && s.phase != State::AwaitsOptions) || !mode || !(s.mode == mode) ||
      steadyMs() >= s.until || !isThere(s))
    return false;
  const auto npc = Char::ownChar()->npcFocus.get();
  return npc && npc->template_->npcTemplateId == s.npc;
}

std::pair<int, int> progress() {
  const auto own = Char::ownChar();
  return {own->taskId, own->task ? own->task->stepIndex : -1};
}

// Remembers that a choice was sent, so that it isn't repeated before the task reaches its next step or a timeout has
// passed. On a slow connection, a repeated answer would count for the next question.
void noteChoice(State& s, State::Phase next) {
  s.phase = next;
  s.chosenAt = progress();
  s.until = steadyMs() + (next == State::AwaitsOptions ? reply_timeout::ms : outcomeMs);
  ClientAutoFlow::Delay(restMs);
}
bool awaitsOutcome(const State& s) {
  return s.phase == State::HasChosen && steadyMs() < s.until && s.chosenAt == progress();
}

// True if the awaited menu is outdated: the mode has ended, or the character has died or is elsewhere. Such a menu
// isn't shown, because the player hasn't asked for it.
bool isMenuOutdated(State& s, State::Phase phase) {
  if (s.phase != phase || steadyMs() >= s.until || (s.mode == Handle::GetCurrentAuto() && isThere(s))) return false;
  s.phase = State::Idle;
  return true;
}

std::string normal(const std::string& caption) { return toLower(trim(caption)); }

bool isWanted(As10::Choice choice, const std::string& caption) {
  switch (choice) {
    case As10::Sword: return caption == toLower("Nhận kiếm gỗ");
    case As10::Talk: return caption == toLower("Nói chuyện") || caption == "talk";
    default: return caption == toLower("Hoàn thành nhiệm vụ");
  }
}

int findEntry(const State& s, const MyVector<Command>& menu) {
  const auto captionOf = [](const Ref<Command>& entry) { return entry ? normal(entry->caption) : ""; };
  const bool takesFirst = s.takesTask || (!As10::IsRunning() && s.choice != As10::Talk);
  if (takesFirst && !captionOf(menu.elementAt(0)).empty()) return 0;
  const auto it = std::ranges::find_if(menu, [&](auto& entry) { return isWanted(s.choice, captionOf(entry)); });
  return it == menu.end() ? -1 : int(it - menu.begin());
}

const ChatCommand command("as10", [] {
  Handle::Notify("Bắt đầu auto nhiệm vụ 1-10");
  As10::Start();
});
}  // namespace

bool As10::AnswerOptions(int npc, const MyVector<std::string>& texts) {
  auto& s = tab<State>();
  if (npc != s.npc) return false;
  if (isMenuOutdated(s, State::AwaitsOptions)) return true;
  if (s.phase != State::AwaitsOptions || !isPending(s)) return false;
  const auto it = std::ranges::find(texts, toLower("Nhận"), [](auto& text) { return normal(text); });
  if (it == texts.end()) return false;
  Service::GetCurrent()->selectNpcOption(npc, int(it - texts.begin()), -1);
  noteChoice(s, State::HasChosen);
  return true;
}

bool As10::AnswerMenu(const MyVector<Command>& menu) {
  auto& s = tab<State>();
  if (isMenuOutdated(s, State::AwaitsMenu)) return true;
  if (s.phase != State::AwaitsMenu || menu.isEmpty() || !isPending(s)) return false;
  const int entry = findEntry(s, menu);
  if (entry < 0) {  // no entry fits, so let the player choose
    s.phase = State::Idle;
    ClientAutoFlow::Delay(ClientAutoFlow::choiceMs);
    return false;
  }
  const auto service = Service::GetCurrent();
  if (As10::IsRunning()) service->selectNpcMenu(0, s.npc, entry, 0);
  else service->selectNpcOption(s.npc, entry, -1);
  noteChoice(s, s.takesTask ? State::AwaitsOptions : State::HasChosen);
  return true;
}

namespace As10 {
bool AnswerQuestion(int npcTemplate, int option) {
  auto& s = tab<State>();
  if (awaitsOutcome(s)) return false;
  Service::GetCurrent()->selectNpcOption(npcTemplate, option, -1);
  noteChoice(s, State::HasChosen);
  return true;
}

bool IsRunning() {
  const auto mode = Handle::GetRunning<AutoTask>();
  return mode && mode->IsFor(AutoTask::FirstTasks);
}

void Start() {
  if (IsRunning()) return;
  TileMap::stopTravel();
  AutoTask::Start(AutoTask::FirstTasks);
}

bool TalkToNpc(int npcTemplate, Choice choice) {
  auto& s = tab<State>();
  const auto mode = firstTaskMode();
  const auto npc = Char::findNearestNpc(npcTemplate);
  if (!mode || !npc || isPending(s) || awaitsOutcome(s)) return false;
  const auto own = Char::ownChar();
  GameScr::selectNpc(npc);
  Char::stepTo(npc->x, npc->y);
  s = {.phase = State::AwaitsMenu,
       .npc = npcTemplate,
       .map = TileMap::getMapId(),
       .zone = TileMap::getZoneId(),
       .choice = choice,
       .takesTask = choice != Sword && !own->task,
       .mode = mode,
       .until = steadyMs() + reply_timeout::ms};
  Service::GetCurrent()->requestNpcMenu(npcTemplate);
  return true;
}
}  // namespace As10
