#pragma once
// The character's main task, and its side tasks.
#include <string>

#include "base/array.h"

class Task : public Object {
 public:
  Task(int taskId, int stepIndex, const std::string& name, const std::string& detail, Array<std::string> stepNames,
       Array<int> counts, int count);

  int stepIndex = 0;
  Array<int> counts;  // number to reach in each step; -1: nothing to count
  int taskId = 0;
  Array<std::string> nameLines;
  Array<std::string> detailLines;
  Array<std::string> stepNames;
  int count = 0;  // number reached in the current step

  bool isLastStep() const { return stepIndex + 1 == stepNames.size(); }
};

class TaskOrder : public Object {
 public:
  static constexpr int escort = 6;  // value of `kind` for escorting somebody; there is nothing to count

  TaskOrder(int kind, int count, int maxCount, std::string name, std::string description, int mobTemplateId, int mapId)
      : kind(kind),
        count(count),
        maxCount(maxCount),
        name(std::move(name)),
        description(std::move(description)),
        mobTemplateId(mobTemplateId),
        mapId(mapId) {}

  int kind = 0;
  int count = 0, maxCount = 0;
  std::string name;
  std::string description;
  int mobTemplateId = 0;
  int mapId = 0;
};
