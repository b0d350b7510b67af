// The steps of the first nine tasks: whom the character talks to, what it answers, fights and fetches.
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/bag/auto_sell.h"
#include "auto/npc_menu.h"
#include "auto/quests/As10.h"
#include "auto/quests/AutoTask.h"
#include "game/workshop/staging.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tiles/TileMap.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/task_target.h"

namespace {
constexpr int talkMs = 750, examMs = 1000;
constexpr int swordMaster = 12, swordTask = 2, homeVillage = 22;
constexpr int riceBall = 23, food = 9, portions = 3;

// The right answers in the exams, step by step.
struct Answers {
  int task, firstStep;
  std::vector<int> options;
};
// The options count from firstStep. In task 7, step 5 reads index 5 - 1 = 4 and gives option 2;
// step 0 of that task is a hunt in firstHunts.
const std::vector<Answers> exams = {{1, 0, {1, 0, 1, 2, 0}}, {7, 1, {1, 0, 1, 1, 2, 2, 0, 2, 2, 1, 0, 1, 2, 2, 1}}};

int answerTo(int task, int step) {
  for (auto& exam : exams)
    if (exam.task == task && step >= exam.firstStep && step - exam.firstStep < int(exam.options.size()))
      return exam.options[std::size_t(step - exam.firstStep)];
  // Not 0, because 0 is a valid option.
  return -1;
}

// Maps that the character only has to visit, by step of the task `journey`.
constexpr struct { int step, map; } mapsToVisit[] = {{1, 2}, {2, 71}, {3, 26}};
constexpr int journey = 6;

// Without a running AutoTask this rule claims no item.
const AutoLoot::Keep keep([](auto& item) {
  const auto run = Handle::GetRunning<AutoTask>();
  return run && run->Needs(item);
});
}  // namespace

// The columns are task, step, map, monster template, loot and item. {4, 1, 21, 3, TaskItems, 209}
// fights monsters of template 3 on map 21 and picks up item 209; an entry without an item accepts
// any item of the task types.
const std::vector<AutoTask::Hunt> AutoTask::firstHunts = {
    {2, 1, 22, 0},
    {3, 2, 23, 1},
    {3, 3, 23, 2},
    {4, 0, 21, any, TaskItems},
    {4, 1, 21, 3, TaskItems, 209},
    {4, 2, 23, 4, TaskItems, 210},
    {5, 0, 20, 3, TaskItems},
    {5, 1, 20, 54, TaskItems, 211},
    {6, 0, 26, any, TaskItems},
    {7, 0, 71, any, TaskItems},
    {8, 0, 26, any, TaskItems},
};

bool AutoTask::Needs(const Ref<Item>& item) const {
  const int kind = item->template_->templateId;
  const bool isAsked = kind == riceBall || kind == ItemId::woodenSword;
  // Holds in the first tasks and the school tasks alike, so the replaced weapon stays available
  // for WearOwnWeapon.
  if (item == ownWeapon_.get()) return true;
  return Char::ownChar()->taskId <= lastFirstTask ? isAsked : IsForSchool(item);
}

void AutoTask::DoFirstTask() {
  const auto own = Char::ownChar();
  const int map = GameScr::getTaskMapId(), npc = GameScr::getTaskNpcId(), id = own->taskId;
  if (map == GameScr::ALL_TASKS_DONE) return End(mResources::nextTaskHint[3]);
  const int step = own->task ? own->task->stepIndex : -1;
  // Waits until the sword task is over, so that the own weapon doesn't displace the wooden sword
  // during that task.
  if (id > swordTask && WearOwnWeapon()) return;
  const bool hadSword = id > swordTask || (id == swordTask && step > 0);
  // Fills an empty weapon slot. If the bag has no wooden sword, Use returns false and the task
  // goes on unarmed.
  if (hadSword && !own->body.empty() && !own->body[ItemType::weapon] && Use(ItemId::woodenSword))
    return PauseAfterRequest(talkMs);

  // Must come before the lookups by step, since without a task the step is -1.
  if (!own->task || own->task->isLastStep()) return TalkTo(map, npc, As10::TakeOrFinish);
  if (DoHuntOf(firstHunts, id, step)) return;
  if (const int answer = answerTo(id, step); answer >= 0) {
    if (!GoToNpc(map, npc)) return;
    if (As10::AnswerQuestion(npc, answer)) PauseAfterRequest(examMs);
    return;
  }
  switch (id) {
    case 0:
    case 8: return TalkTo(map, npc, As10::Talk);
    case swordTask: return TakeSword();
    // Step 0 buys the rice. Later steps eat a portion and buy again if the bag has none left.
    case 3: return step == 0 || !Use(riceBall) ? BuyRice(map) : PauseAfterRequest(talkMs);
    case journey:
      // Once the character is on the map, the loop ends and WaitFor below waits for the server to
      // advance the step.
      for (auto& sight : mapsToVisit)
        if (sight.step == step && !GoToMap(sight.map)) return;
  }
  WaitFor("chờ máy chủ");
}

void AutoTask::TalkTo(int map, int npc, int choice) {
  if (!GoToNpc(map, npc)) return;
  if (As10::TalkToNpc(npc, As10::Choice(choice))) PauseAfterRequest(talkMs);
}

void AutoTask::TakeSword() {
  if (Char::hasItemInBag(ItemId::woodenSword)) {
    const auto& body = Char::ownChar()->body;
    // Remembered before the wooden sword is used, because afterwards the slot no longer shows the
    // old weapon. An empty slot leaves nothing to put back.
    ownWeapon_ = body.empty() ? nullptr : body[ItemType::weapon];
    Use(ItemId::woodenSword);
    return PauseAfterRequest(talkMs);
  }
  // Stays on the current map if the sword master is here, and otherwise travels to map 22.
  TalkTo(Char::findNearestNpc(swordMaster) ? TileMap::getMapId() : homeVillage, swordMaster, As10::Sword);
}

bool AutoTask::WearOwnWeapon() {
  const auto weapon = ownWeapon_.get();
  if (!GameScr::isInBag(weapon)) return false;
  const auto worn = Char::ownChar()->body[ItemType::weapon];  // the player may have put on another weapon
  // The limit is asked last, so a try counts only while the wooden sword is really worn. Another
  // weapon chosen by the player stays on.
  if (!worn || worn->template_->templateId != ItemId::woodenSword || weaponTries_.next(examMs) != RetryLimit::Ask)
    return false;
  // Uses the slot of this very item; a search by template could pick another weapon of the same
  // kind.
  Service::GetCurrent()->useItem(weapon->index);
  ClientAutoFlow::Delay(talkMs);
  return true;
}

void AutoTask::BuyRice(int map) {
  // A purchase still awaiting its answer must not be repeated, or the character would pay for more
  // portions than it needs.
  if (awaited::isPending(awaited::Purchase)) return;
  if (!GoToNpc(Char::findNearestNpc(NpcId::foodSeller) ? TileMap::getMapId() : map, NpcId::foodSeller)) return;
  gotoNpcMenu(NpcId::foodSeller, 0, 0);
  Buy(food, 0, portions);
}
