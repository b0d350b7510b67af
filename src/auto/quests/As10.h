#pragma once
// The first tasks of the running TAB's character: begins and ends their run, and answers the menus of those who give
// them in the player's place.
#include <string>

#include "base/MyVector.h"

class Command;

namespace As10 {
void Start();  // goes on where the character is
bool IsRunning();

// Goes to the nearest such NPC and chooses in its menu, when that has come. One at a time: false, the last is awaited.
enum Wish { TakeOrFinish, Talk, Sword };
bool TalkToNpc(int npcTemplate, Wish wish);
bool AnswerQuestion(int npcTemplate, int option);  // of an exam

// What the server sends while the run waits for it. True: taken, the player is not asked.
bool AnswerMenu(const MyVector<Command>& menu);
bool AnswerOptions(int npcTemplate, const MyVector<std::string>& texts);
}  // namespace As10
