#pragma once
// Texts about the tasks of the current account's character.
#include <string>

class TaskOrder;

namespace GameScr {
std::string getMainTaskName();  // empty without a task
std::string joinClassText();
std::string getMainTaskStep();  // with its counter; without a task, where the next one is given
std::string getDailyTaskName(const TaskOrder& order);
std::string getDailyTaskText();  // the first one with its counter; empty when there is none
}  // namespace GameScr
