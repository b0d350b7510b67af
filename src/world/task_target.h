#pragma once
// The NPC and the map where the character of the current account continues its main task. Without a task: the NPC that
// gives the next one, and that NPC's map.
namespace GameScr {
constexpr int ALL_TASKS_DONE = -3, SCHOOL_CHOICE = -2, NOBODY = -1;
int getTaskNpcId();                  // an NPC template, or one of the constants above
int getTaskMapId();                  // a map, or one of the constants above
int getTaskMark(int npcTemplateId);  // the effect that marks this NPC for the task; -1: none
}  // namespace GameScr
