#pragma once
// Whom the running TAB's character has to see for its main task.
namespace GameScr {
constexpr int ALL_TASKS_DONE = -3, CLASSLESS_CHOICE = -2, NOBODY = -1;
int getTaskNpcId();                  // an NPC template, or one of these
int getTaskMapId();                  // a map, or one of these
int getTaskMark(int npcTemplateId);  // the effect over the head of who is to be seen; -1: none
}  // namespace GameScr
