#pragma once
// The NPC that the character of the current account has to visit for its main task, and the map where the NPC stands.
namespace GameScr {
constexpr int ALL_TASKS_DONE = -3, CLASSLESS_CHOICE = -2, NOBODY = -1;
int getTaskNpcId();                  // an NPC template, or one of the constants above
int getTaskMapId();                  // a map, or one of the constants above
int getTaskMark(int npcTemplateId);  // the effect that marks this NPC for the task; -1: none
}  // namespace GameScr
