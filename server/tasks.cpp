// The main tasks: given by townspeople, done step by step. How far a character is stands in its marks.
#include "rules.h"

namespace practice {
namespace {

constexpr const char* Done = "tasks";
constexpr const char* Step = "task-step";  // 0: not taken yet
constexpr const char* Count = "task-count";

const TaskKind* taskOf(const Game& game, const Character& c) {
  const std::size_t done = static_cast<std::size_t>(tasksDone(c));
  return done < game.content.tasks.size() ? &game.content.tasks[done] : nullptr;
}

int mark(const Character& c, const char* name) {
  const auto found = c.marks.find(name);
  return found == c.marks.end() ? 0 : static_cast<int>(found->second);
}

const TaskStep* stepOf(const Game& game, const Character& c) {
  const TaskKind* task = taskOf(game, c);
  const std::size_t step = static_cast<std::size_t>(mark(c, Step));
  return task && step > 0 && step <= task->steps.size() ? &task->steps[step - 1] : nullptr;
}

void finish(Game& game, Player& player, const TaskKind& task) {
  player.self.marks[Done] = tasksDone(player.self) + 1;
  player.self.marks[Step] = 0;
  player.session.send(Out(49));
  gainExp(game, player, task.exp);
  if (!give(game, player, {task.rewardItem, task.rewardCount})) notice(player, "Hành trang không đủ chỗ trống");
}

void advance(Game& game, Player& player) {
  const TaskKind& task = *taskOf(game, player.self);
  player.self.marks[Count] = 0;
  const std::int64_t next = ++player.self.marks[Step];
  if (next > static_cast<std::int64_t>(task.steps.size())) finish(game, player, task);
  else player.session.send(Out(48));
}

}  // namespace

int tasksDone(const Character& c) { return mark(c, Done); }

void sendTask(const Game& game, Player& player) {
  const TaskStep* step = stepOf(game, player.self);
  if (!step) return;
  const TaskKind& task = *taskOf(game, player.self);
  Out out(47);
  out.s16(FirstTasksDone + tasksDone(player.self)).s8(mark(player.self, Step) - 1).text(task.name).text(task.about);
  out.s8(static_cast<int>(task.steps.size()));
  for (const TaskStep& s : task.steps) out.text(s.text);
  out.s16(mark(player.self, Count));
  for (const TaskStep& s : task.steps) out.s16(s.kills > 0 ? s.kills : -1);
  player.session.send(out);
}

std::string taskWith(const Game& game, const Player& player, int npc) {
  const TaskKind* task = taskOf(game, player.self);
  const TaskStep* step = stepOf(game, player.self);
  const bool isMeant = step ? step->kills == 0 && step->who == npc : task && task->giver == npc;
  return isMeant ? task->name : "";
}

std::string talkAboutTask(Game& game, Player& player) {
  const TaskKind task = *taskOf(game, player.self);
  if (stepOf(game, player.self)) {
    advance(game, player);
    const TaskStep* next = stepOf(game, player.self);
    return next ? "Tốt lắm. " + next->text + " nhé." : "Con đã làm xong. Phần thưởng đây!";
  }
  player.self.marks[Step] = 1;
  player.self.marks[Count] = 0;
  sendTask(game, player);
  return task.about;
}

void countKill(Game& game, Player& player, int monster) {
  const TaskStep* step = stepOf(game, player.self);
  if (!step || step->kills == 0 || step->who != monster) return;
  const std::int64_t count = ++player.self.marks[Count];
  if (count >= step->kills) advance(game, player);
  else player.session.send(Out(50).s16(static_cast<int>(count)));
}

}  // namespace practice
