#pragma once
// The NPC that the character has to visit for its main task, and where it is. Of the current account.
namespace GameScr {
constexpr int ALL_TASKS_DONE = -3, CLASSLESS_CHOICE = -2, NOBODY = -1;
int getTaskNpcId();                  // an NPC template, or one of the constants above
int getTaskMapId();                  // a map, or one of the constants above
int getTaskMark(int npcTemplateId);  // the effect over that NPC's head; -1: none
}  // namespace GameScr
