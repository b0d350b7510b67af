/*
 * Finds the current target of the main task in two tables, one of NPCs and one of maps, which have
 * a row for each task and an entry for each step. tableEntry() serves both; the member pointer
 * selects the master or the map where the table leaves the answer to the character's school.
 * getTaskMark() builds on the result.
 */
#include "world/task_target.h"

#include <array>

#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"

namespace {
constexpr int taskEffect = 57, lastStepEffect = 62;

// The master of a school (an NPC template), and the map where the master stands.
struct School {
  int master, map;
};
// Classes 1 and 2, 3 and 4, 5 and 6 share a school. Class 0 gets the first one: master 9 on map 1.
School schoolOf(int classId) {
  if (classId < 0 || classId > 6) return {GameScr::NOBODY, GameScr::NOBODY};
  return classId <= 2 ? School{9, 1} : classId <= 4 ? School{10, 72} : School{11, 27};
}

int tableEntry(const Array<Array<int>>& table, int School::*ofSchool) {
  auto own = Char::ownChar();
  if (own->taskId >= table.size()) return GameScr::ALL_TASKS_DONE;
  if (own->taskId < 0) return GameScr::NOBODY;
  const auto& row = table[own->taskId];
  // Entry 0 is for the time before the task is accepted, so stepIndex 0 reads entry 1.
  const int step = own->task ? own->task->stepIndex + 1 : 0;
  if (step < 0 || step >= row.size()) return GameScr::NOBODY;
  // NOBODY inside the table stands for the school's own value: class 3 gets master 10 or map 72.
  if (row[step] != GameScr::NOBODY) return row[step];
  const int classId = own->getClassId();
  return classId == 0 && own->taskId == 9 ? GameScr::SCHOOL_CHOICE : schoolOf(classId).*ofSchool;
}

bool isSchoolMaster(const Char& own, int templateId) {
  static constexpr std::array masters{-1, 9, 9, 10, 10, 11, 11};
  const int classId = own.getClassId();
  const bool choosesSchool = own.taskId == 9 || own.taskId == 10;
  return choosesSchool && classId > 0 && classId < int(masters.size()) && masters[std::size_t(classId)] == templateId;
}
}  // namespace

int GameScr::getTaskNpcId() { return tableEntry(taskNpcs, &School::master); }
int GameScr::getTaskMapId() { return tableEntry(taskMaps, &School::map); }

int GameScr::getTaskMark(int npcTemplateId) {
  if (getTaskNpcId() == ALL_TASKS_DONE) return -1;
  const auto own = Char::ownChar();
  const bool isLastStep = own->task && own->task->isLastStep();
  // Checked before the table, because during tasks 9 and 10 the character's own master follows
  // different rules.
  if (isSchoolMaster(*own, npcTemplateId)) return !own->task ? taskEffect : isLastStep ? lastStepEffect : -1;
  if (npcTemplateId != getTaskNpcId()) return -1;
  return isLastStep ? lastStepEffect : taskEffect;
}
