#pragma once
// The panel with the own character's main task and its side tasks, and what it says about them.
#include <string>
#include <vector>

#include "base/ref.h"

class mFont;

namespace GameScr {
void openTaskPanel();

struct TaskLine {
  std::string text;
  Ref<mFont> font;
  int x = 0;  // how far it is indented
};
std::vector<TaskLine> mainTaskLines(int width);  // none without a task and a hint where to get one
std::vector<TaskLine> sideTaskLines(int width);
}  // namespace GameScr
