// The main tasks: given by NPCs and done step by step. The progress is saved in the character's marks.
#include <algorithm>

#include "rules.h"
#include "table.h"

namespace practice {
namespace {

// Tracks how far a character has got in a fixed series of tasks, and rewards each finished one.
// Three marks hold the whole state: the number of finished tasks, the step of the current task and
// the count within that step. Talks, answers, kills, pickups, purchases, used items, map visits
// and spent points are compared with the current step; if they fit, they lead to endStep, directly
// or through addToStep. endStep moves the marks on and calls finishTask after the last step.
constexpr const char* doneMark = "tasks";
constexpr const char* stepMark = "task-step";  // the first step is 1; 0: the task isn't taken yet
constexpr const char* countMark = "task-count";

// The number of finished tasks is also the index of the current one: after 2 finished tasks, this
// is tasks[2]. Null when all tasks are done.
const TaskKind* taskOf(const Game& game, const Character& c) {
  const std::size_t done = std::size_t(tasksDone(c));
  return done < game.content.tasks.size() ? &game.content.tasks[done] : nullptr;
}

int savedMark(const Character& c, const char* name) {
  const auto found = c.marks.find(name);
  return found == c.marks.end() ? 0 : int(found->second);
}

// Null if the current task isn't taken yet or no task is left. Saved steps start at 1, so step 3
// is steps[2].
const TaskStep* stepOf(const Game& game, const Character& c) {
  const TaskKind* task = taskOf(game, c);
  const std::size_t step = std::size_t(savedMark(c, stepMark));
  return task && step > 0 && step <= task->steps.size() ? &task->steps[step - 1] : nullptr;
}

// Needs a current task: the result of taskOf isn't checked for null here.
bool isLast(const Game& game, const Character& c) {
  return savedMark(c, stepMark) == int(taskOf(game, c)->steps.size());
}

// Any stands for the master of the character's class. Two classes share a master: 1 and 2 give NPC
// 9, 3 and 4 give NPC 10. A character without a class (0) has no master, so nobody matches.
bool isNpcOfStep(const Character& c, int who, int npc) {
  return who == TaskStep::Any ? c.classId > 0 && npc == 9 + (c.classId - 1) / 2 : who == npc;
}

int itemOf(const Character& c, const TaskStep& step) {
  return step.item == TaskStep::Any ? firstBookOf(c.classId) : step.item;
}

// The task counts as finished even if the reward doesn't fit into the bag; the player then only
// gets a notice. That is why talkAboutTask checks the room before it ends a last step. Removing
// the task items first can free slots for the reward.
void finishTask(Game& game, Player& player, const TaskKind& task) {
  player.self.marks[doneMark] = tasksDone(player.self) + 1;
  player.self.marks[stepMark] = 0;
  for (Item& item : player.self.bag)  // the client removes its task items by itself
    if (item && game.content.item(item.kind).type == TaskItem) item = {};
  player.session.send(Out(Cmd::TaskFinished));
  gainExp(game, player, task.exp);
  if (!give(game, player, {task.rewardItem, task.rewardCount})) notice(player, "Hành trang không đủ chỗ trống");
}

void removeItems(Player& player, int kind) {
  auto& bag = player.self.bag;
  for (std::size_t slot = 0; slot < bag.size(); slot++) {
    if (bag[slot] && bag[slot].kind == kind) takeFromBag(player, int(slot), bag[slot].count);
  }
}

// Needs a current step; neither pointer is checked.
void endStep(Game& game, Player& player) {
  const TaskKind& task = *taskOf(game, player.self);
  // Read before the marks change, because afterwards stepOf gives the next step, or null.
  const TaskStep done = *stepOf(game, player.self);
  player.self.marks[countMark] = 0;
  const std::int64_t next = ++player.self.marks[stepMark];
  if (next > std::int64_t(task.steps.size())) finishTask(game, player, task);
  else player.session.send(Out(Cmd::TaskStep));
  if (done.kind == TaskStep::Fetch) removeItems(player, done.item);
  // The new step may be fulfilled already, if the player is on its map or has no points left.
  // These calls then run endStep again, so several such steps can end in a row. The chain stops at
  // the end of the task at the latest: finishTask sets the step to 0, and stepOf then gives null.
  countMapVisit(game, player);
  countSpentPoints(game, player);
}

// Adds to the count of the current step. When it is enough, goes on to the next step.
void addToStep(Game& game, Player& player, int times) {
  const TaskStep& step = *stepOf(game, player.self);
  // One call can go past the goal: with 4 of 5 counted, a stack of 3 makes 7 and ends the step.
  // The surplus is lost, as endStep sets the count back to 0.
  const std::int64_t sum = player.self.marks[countMark] += times;
  if (sum >= step.count) endStep(game, player);
  else player.session.send(Out(Cmd::TaskCount).s16(int(sum)));
}

bool isStepFor(const Game& game, const Player& player, TaskStep::Kind kind, int item) {
  const TaskStep* step = stepOf(game, player.self);
  return step && step->kind == kind && itemOf(player.self, *step) == item;
}

bool hasItem(const Player& player, int kind) {
  return std::ranges::any_of(player.self.bag, [=](const Item& item) { return item && item.kind == kind; });
}

// True if the book that the task needs isn't in the bag. The character's master then gives another one; otherwise the
// task could never go on.
bool lacksBook(const Game& game, const Player& player) {
  const int book = firstBookOf(player.self.classId);
  return isStepFor(game, player, TaskStep::Use, book) && !hasItem(player, book);
}

// A step that names a monster counts it on every map. With Any, all monsters count, but only on
// the map of the step.
bool isPrey(const Player& player, const TaskStep& step, int monster) {
  return step.who == monster || (step.who == TaskStep::Any && step.map == player.place->map);
}

// Call it after endStep: it announces the step that is current now. No step means that the task
// has just been finished.
std::string praise(const Game& game, const Player& player) {
  const TaskStep* next = stepOf(game, player.self);
  if (!next) return "Con đã làm xong. Phần thưởng đây!";
  return next->kind == TaskStep::Answer ? "Đúng rồi. " + next->text : "Tốt lắm. " + next->text + " nhé.";
}

}  // namespace

int tasksDone(const Character& c) { return savedMark(c, doneMark); }

// Each round finishes one task with its full reward, whether it was taken or not. The limit keeps
// taskOf from returning null in the loop. A number below the tasks already done changes nothing.
void skipTasks(Game& game, Player& player, int done) {
  done = std::min(done, int(game.content.tasks.size()));
  while (tasksDone(player.self) < done) finishTask(game, player, *taskOf(game, player.self));
}

void sendTask(const Game& game, Player& player) {
  const TaskStep* step = stepOf(game, player.self);
  if (!step) return;
  const TaskKind& task = *taskOf(game, player.self);
  Out out(Cmd::Task);
  // The client counts steps from 0, the mark from 1, so the first step is sent as 0.
  out.s16(tasksDone(player.self)).s8(savedMark(player.self, stepMark) - 1).text(task.name).text(task.about);
  out.s8(int(task.steps.size()));
  for (const TaskStep& s : task.steps) out.text(s.text);
  out.s16(savedMark(player.self, countMark));
  for (const TaskStep& s : task.steps) out.s16(s.count > 0 ? s.count : -1);
  player.session.send(out);
}

// An empty string means that this NPC has nothing to offer for the task. A missing book comes
// before the other cases, so until it is replaced, only the master of the class has an entry.
std::string taskMenuEntry(const Game& game, const Player& player, int npc) {
  const TaskKind* task = taskOf(game, player.self);
  const TaskStep* step = stepOf(game, player.self);
  if (!step) return task && isNpcOfStep(player.self, task->giver, npc) ? task->name : "";
  if (lacksBook(game, player)) return isNpcOfStep(player.self, TaskStep::Any, npc) ? "Xin lại sách" : "";
  if (!step->isWithSomebody() || !isNpcOfStep(player.self, step->who, npc)) return "";
  if (step->kind == TaskStep::Answer) return "Trả lời câu hỏi";
  if (step->kind != TaskStep::Talk) return "";
  return isLast(game, player.self) ? "Hoàn thành nhiệm vụ" : "Nói chuyện";
}

// Doesn't check the NPC or the kind of step itself, so call it only where taskMenuEntry gives an
// entry. What is left after the cases for a new task, a lost book and a question is a talk, and
// that ends the step.
void talkAboutTask(Game& game, Player& player, int npc, bool isDecided) {
  const TaskStep* step = stepOf(game, player.self);
  if (!step && isDecided) return takeTask(game, player, npc);
  if (!step)
    return askQuestion(game, player, npc, taskOf(game, player.self)->about, {{"Nhận", "take"}, {"Để sau", "later"}});
  if (lacksBook(game, player)) {
    const bool isGiven = give(game, player, {firstBookOf(player.self.classId), 1});
    return say(player, npc, isGiven ? "Lần này con giữ cho kỹ nhé." : "Hành trang của con đầy rồi.");
  }
  if (step->kind == TaskStep::Answer) {
    Menu answers;
    // The size is read before the entry is added, so the answers are numbered from 0: "answer 0",
    // "answer 1". answerTask compares such a number with the step's item.
    for (const std::string& text : step->answers)
      answers.emplace_back(text, "answer " + std::to_string(answers.size()));
    return askQuestion(game, player, npc, step->text, answers);
  }
  const TaskKind& task = *taskOf(game, player.self);
  if (isLast(game, player.self) && !hasRoom(game, player, {task.rewardItem, task.rewardCount}))
    return say(player, npc, "Hành trang của con đầy rồi. Hãy dọn bớt rồi quay lại nhận thưởng.");
  endStep(game, player);
  say(player, npc, praise(game, player));
}

// Checks everything again, so a task can't be taken twice, or from an NPC that doesn't give it.
void takeTask(Game& game, Player& player, int npc) {
  const TaskKind* task = taskOf(game, player.self);
  if (stepOf(game, player.self) || !task || !isNpcOfStep(player.self, task->giver, npc)) return;
  player.self.marks[stepMark] = 1;
  player.self.marks[countMark] = 0;
  sendTask(game, player);
  const TaskStep& first = task->steps[0];
  say(player, npc, first.text + (first.kind == TaskStep::Answer ? "" : " nhé."));
}

// False means that the answer has nothing to do with the task. A wrong answer still returns true,
// and the step stays open for another try.
bool answerTask(Game& game, Player& player, int npc, int answer) {
  const TaskStep* step = stepOf(game, player.self);
  if (!step || step->kind != TaskStep::Answer || step->who != npc) return false;
  // In an Answer step, item holds the index of the right answer, not an item.
  const bool isRight = answer == step->item;
  if (isRight) endStep(game, player);
  say(player, npc, isRight ? praise(game, player) : "Con nghĩ lại xem.");
  return true;
}

// Gives the sword only while the current step asks to use it and none is in the bag, so a lost one
// can be replaced but not collected.
void giveSword(Game& game, Player& player, int npc, int item) {
  if (hasItem(player, item) || !isStepFor(game, player, TaskStep::Use, item))
    return say(player, npc, "Khi nào cần kiếm ta sẽ đưa.");
  if (!give(game, player, {item, 1})) return alert(player.session, "Hành trang không đủ chỗ trống");
  say(player, npc, "Cầm lấy, rồi đeo vào.");
}

void countKill(Game& game, Player& player, int monster) {
  const TaskStep* step = stepOf(game, player.self);
  if (step && step->kind == TaskStep::Kill && isPrey(player, *step, monster)) addToStep(game, player, 1);
}

// The item that the monster should drop for a Fetch step, or -1. The drop itself doesn't count;
// countPicked does that when the item is picked up.
int taskDrop(const Game& game, const Player& player, int monster) {
  const TaskStep* step = stepOf(game, player.self);
  return step && step->kind == TaskStep::Fetch && isPrey(player, *step, monster) ? step->item : -1;
}

void countPicked(Game& game, Player& player, const Item& item) {
  if (isStepFor(game, player, TaskStep::Fetch, item.kind)) addToStep(game, player, item.count);
}

void countBought(Game& game, Player& player, const Item& item) {
  if (isStepFor(game, player, TaskStep::Buy, item.kind)) addToStep(game, player, item.count);
}

// Ends the step at the first use, whatever its count. The result tells the caller whether the task
// wanted the item; onUse takes some items from the bag only then.
bool countUsed(Game& game, Player& player, int kind) {
  const bool isWanted = isStepFor(game, player, TaskStep::Use, kind);
  if (isWanted) endStep(game, player);
  return isWanted;
}

// Also called by endStep, for a See step that begins on the right map. With Any as its map, such a
// step ends at once.
void countMapVisit(Game& game, Player& player) {
  const TaskStep* step = stepOf(game, player.self);
  const bool isHere = step && (step->map == TaskStep::Any || step->map == player.place->map);
  if (isHere && step->kind == TaskStep::See) endStep(game, player);
}

void countSpentPoints(Game& game, Player& player) {
  const TaskStep* step = stepOf(game, player.self);
  if (step && step->kind == TaskStep::Grow && player.self.potentialPoints == 0) endStep(game, player);
}

}  // namespace practice
