#pragma once
// Does the first tasks of the current account's character: starts the mode, and answers the menus of the NPCs that give
// these tasks.
#include <string>

#include "base/MyVector.h"

class Command;

namespace As10 {
void Start();  // goes on with the task that the character has
bool IsRunning();

// Goes to the nearest NPC of this kind, requests its menu, and chooses an entry when the menu comes. False: not now,
// because there is no such NPC or another menu is awaited.
enum Choice { TakeOrFinish, Talk, Sword };
bool TalkToNpc(int npcTemplate, Choice choice);
bool AnswerQuestion(int npcTemplate, int option);  // answers a question of an exam; false: not now

// Call these with menus from the server. True: answered, so don't show them.
bool AnswerMenu(const MyVector<Command>& menu);
bool AnswerOptions(int npcTemplate, const MyVector<std::string>& texts);
}  // namespace As10
