#pragma once
// The panel with the character's main task and side tasks. Other panels can show the same lines.
#include <string>
#include <vector>

#include "base/ref.h"

class mFont;

namespace GameScr {
void openTaskPanel();

struct TaskLine {
  std::string text;
  Ref<mFont> font;
  int x = 0;  // indent, in pixels
};
std::vector<TaskLine> mainTaskLines(int width);  // without a task: a hint where to get one, if that is known
std::vector<TaskLine> sideTaskLines(int width);
}  // namespace GameScr
