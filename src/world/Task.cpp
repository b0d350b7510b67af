/*
 * Wraps a task's name and detail text to a width of 155, each in a font of its own, once when the
 * task is created.
 */
#include "world/Task.h"

#include "platform/mFont.h"

namespace {
constexpr int lineWidth = 155;
}

Task::Task(int taskId, int stepIndex, const std::string& name, const std::string& detail, Array<std::string> stepNames,
           Array<int> counts, int count)
    : stepIndex(stepIndex),
      counts(std::move(counts)),
      taskId(taskId),
      nameLines(mFont::style7->splitToArray(name, lineWidth)),
      detailLines(mFont::style8->splitToArray(detail, lineWidth)),
      stepNames(std::move(stepNames)),
      count(count) {}
