// The own character's main task, step by step.
#include "game/character/own_state.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "requests/commands.h"
#include "ui/GameCanvas.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
// Replaces, advances and clears the own character's main task as the server orders. onTask() must
// come first, because onStep() and onCount() change the task that it stores. The handlers for a
// task, its steps, its count and its end also reset the NPCs' task markers after the change, and
// new tasks, steps and counts make the task blink for 150, 100 or 50 ticks.
constexpr int stepEffect = 21, lastStepEffect = 61;
constexpr int newTaskTicks = 150, stepTicks = 100, countTicks = 50;

void onTask(Message& m) {
  auto& in = m.reader();
  GameCanvas::setTaskBlinkTicks(newTaskTicks);
  const int id = in.readShort(), step = in.readByte();
  const auto name = in.readUTF(), detail = in.readUTF();
  Array<std::string> steps(in.readByte());
  for (auto& s : steps) s = in.readUTF();
  // The message may end early, and each number that is missing becomes -1. With three steps and
  // four bytes left, count and counts[0] are read, while counts[1] and counts[2] become -1.
  const auto number = [&] { return in.available() >= 2 ? in.readShort() : -1; };
  const int count = number();
  Array<int> counts(steps.size());
  for (int& c : counts) c = number();
  const auto own = Char::ownChar();
  own->task = make<Task>(id, step, name, detail, steps, counts, count);
  own->playCharEffectB(stepEffect);
  Npc::resetTaskMarkers();
}

void onStep(Message&) {
  GameCanvas::setTaskBlinkTicks(stepTicks);
  const auto own = Char::ownChar();
  auto& task = *own->task;
  // The message carries no step number, so each one moves the task on by exactly one step and
  // counting starts again.
  task.stepIndex++;
  task.count = 0;
  if (const auto npc = own->npcFocus.get(); npc && task.stepIndex >= 2) npc->chatPopup = nullptr;
  // With three steps, moving to index 1 plays the normal effect and moving to index 2, the last,
  // plays the other one.
  own->playCharEffectB(task.stepIndex < task.stepNames.size() - 1 ? stepEffect : lastStepEffect);
  Npc::resetTaskMarkers();
}

// Also drops the items of types 23 to 25 from the bag. Reads nothing from the message, so
// onFinished() can pass on its own.
void clearTask(Message&) {
  const auto own = Char::ownChar();
  own->playCharEffectB(stepEffect);
  own->task = nullptr;
  for (int slot = 0; slot < own->bag.size();
       slot++)  // use findOwnItem(), because an item may have been put into a panel
    if (const auto item = GameScr::findOwnItem(slot);
        item && item->template_->type >= 23 && item->template_->type <= 25)
      GameScr::useUp(item);
  Npc::resetTaskMarkers();
}

void onFinished(Message& m) {
  // Only a finished task raises the id; a task that is merely cleared leaves it as it is.
  Char::ownChar()->taskId++;
  clearTask(m);
}

void onCount(Message& m) {
  GameCanvas::setTaskBlinkTicks(countTicks);
  const auto own = Char::ownChar();
  own->task->count = m.reader().readShort();
  Npc::resetTaskMarkers();
}

const Incoming rows({{Cmd::Task, onTask},
                     {Cmd::TaskStep, onStep},
                     {Cmd::TaskFinished, onFinished},
                     {Cmd::ClearTask, clearTask},
                     {Cmd::TaskCount, onCount},
                     {Cmd::HiddenTaskStep, [](Message& m) { GameScr::setHiddenQuestStep(m.reader().readByte()); }}});
}  // namespace
