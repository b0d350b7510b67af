#pragma once
// Texts about the tasks of the current account's character.
#include <string>

class TaskOrder;

namespace GameScr {
std::string getMainTaskName();  // empty if the character has no main task
std::string joinClassText();
std::string getMainTaskStep();  // the current step and its counter, if any; without a task, where to get the next one
std::string getDailyTaskName(const TaskOrder& order);
std::string getDailyTaskText();  // the first daily task, with its counter if it has one; empty if there is no task
}  // namespace GameScr
