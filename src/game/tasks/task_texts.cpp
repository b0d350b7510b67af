/*
 * Builds the texts that describe the character's tasks: the main task, its current step and the
 * first daily task. Nothing is stored here; a call reads the task from Char::ownChar() and joins
 * names from the task, the map list and mResources. A character without a main task gets the place
 * of the next one instead of a step, and that place may be a list of all school maps.
 */
#include "game/tasks/task_texts.h"

#include <algorithm>

#include "base/text.h"
#include "map/route.h"
#include "platform/mResources.h"
#include "tiles/TileMap.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"
#include "world/task_target.h"

namespace {

// The name of the current step. If it has none, the name of the nearest earlier step that has one.
std::string stepName(const Task& task) {
  // The min covers a step index beyond the names, and a negative index or an empty list skips the
  // loop. With names {"Hunt", "", ""} and index 2 the result is "Hunt".
  for (int i = std::min(task.stepIndex, task.stepNames.size() - 1); i >= 0; i--)
    if (!task.stepNames[i].empty()) return task.stepNames[i];
  return "";
}

std::string nextTaskPlace() {
  const int map = GameScr::getTaskMapId();
  // SCHOOL_CHOICE is compared before the range check, because it stands for several maps and is
  // not looked up in mapNames.
  if (map == GameScr::SCHOOL_CHOICE) return GameScr::joinClassText();
  if (map < 0 || map >= TileMap::mapNames.size()) return "";
  return text(mResources::getTaskAt, " ", TileMap::mapNames[map]);
}

std::string killText(const std::string& verb, int mobTemplate) {
  const auto mob = Mob::templateAt(mobTemplate);
  return text(verb, " ", mob ? mob->name : "");
}
}  // namespace

namespace GameScr {
std::string joinClassText() {
  std::string places;
  for (int map = 0; map < TileMap::mapNames.size(); map++)
    if (TileMap::isSchoolMap(map)) places += text(places.empty() ? " " : ", ", TileMap::mapNames[map]);
  return mResources::joinClassAt + places;
}

std::string getMainTaskName() {
  const auto task = Char::ownChar()->task;
  return task && !task->nameLines.empty() ? task->nameLines[0] : "";
}

std::string getMainTaskStep() {
  const auto task = Char::ownChar()->task;
  if (!task) return nextTaskPlace();
  // A step without an entry in counts is treated like one whose entry is -1: its name stands
  // alone. With count 3 and 10 needed, the text ends in "3/10".
  const bool isStep = task->stepIndex >= 0 && task->stepIndex < task->counts.size();
  const int needed = isStep ? task->counts[task->stepIndex] : -1;
  return needed == -1 ? stepName(*task) : text(stepName(*task), " ", task->count, "/", needed);
}

std::string getDailyTaskName(const TaskOrder& order) {
  switch (order.kind) {
    case 0:
    case 3: return killText(mResources::kill, order.mobTemplateId);
    case 1: return killText(mResources::huntBeast, order.mobTemplateId);
    case 2: return mResources::recommendFriends;
    case 4: return killText(mResources::killElite, order.mobTemplateId);
    case 5: return killText(mResources::killLeader, order.mobTemplateId);
    case TaskOrder::escort: return mResources::escortChild;
    default: return order.name;
  }
}

std::string getDailyTaskText() {
  const auto order = Char::ownChar()->taskOrders.elementAt(0);
  if (!order) return "";
  const auto name = getDailyTaskName(*order);
  return order->kind == TaskOrder::escort ? name : text(name, " ", order->count, "/", order->maxCount);
}
}  // namespace GameScr
