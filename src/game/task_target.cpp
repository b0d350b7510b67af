/*
 * Finds the NPC for the current main task in the table taskNpcs, which has a row for each task and
 * a column for each step. Where the table names nobody, the character's class decides which school
 * master it is.
 */
#include "game/task_target.h"

#include "game/game_data.h"
#include "world/Char.h"
#include "world/Task.h"

namespace {
// The masters of the three schools.
int schoolMaster(int classId) {
  // Classes 0 to 2 give NPC 9, 3 and 4 give 10, 5 and 6 give 11.
  if (classId < 0 || classId > 6) return GameScr::NOBODY;
  return classId <= 2 ? 9 : classId <= 4 ? 10 : 11;
}
}  // namespace

int GameScr::getTaskNpcId() {
  auto own = Char::ownChar();
  // Past the last row there are no more tasks. This is tested before the row is read, as is a
  // negative task number.
  if (own->taskId >= taskNpcs.size()) return ALL_TASKS_DONE;
  if (own->taskId < 0) return NOBODY;
  const auto& row = taskNpcs[own->taskId];
  // Column 0 is for the time before the task is taken, so a task at stepIndex 0 reads column 1.
  const int step = own->task ? own->task->stepIndex + 1 : 0;
  if (step < 0 || step >= row.size()) return NOBODY;
  if (row[step] != NOBODY) return row[step];
  const int classId = own->getClassId();
  // Without a class, task 9 leaves the choice of school open. In other tasks class 0 goes to NPC
  // 9.
  return classId == 0 && own->taskId == 9 ? CLASSLESS_CHOICE : schoolMaster(classId);
}
