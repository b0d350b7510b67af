#pragma once
// Does the first tasks of the current account's character: starts the mode, and answers the menus of the NPCs that give
// these tasks.
#include <string>

#include "base/MyVector.h"

class Command;

namespace As10 {
void Start();  // goes on with the task that the character has
bool IsRunning();

enum Choice { TakeOrFinish, Talk, Sword };
// Goes to the nearest NPC of this kind, requests its menu, and chooses an entry when the menu comes. False: not now,
// because there is no such NPC, or the reply to an earlier request is still awaited.
bool TalkToNpc(int npcTemplate, Choice choice);
bool AnswerQuestion(int npcTemplate, int option);  // answers a question of an exam; false: not now, call it again

// Call these with menus from the server. True: answered or outdated, so don't show them.
bool AnswerMenu(const MyVector<Command>& menu);
bool AnswerOptions(int npcTemplate, const MyVector<std::string>& texts);
}  // namespace As10
