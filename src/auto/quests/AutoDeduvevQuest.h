#pragma once
// Answers the quest master's menus for the daily tasks and the beast hunt. While one of these runs, the player doesn't
// get the quest master's menus.
#include <string>

#include "base/MyVector.h"

class Command;

namespace AutoDeduvevQuest {
enum Quest { Daily, BeastHunt };
enum Choice { Take, Finish, GoToTask };  // GoToTask: the quest master takes the character to the map of the task

bool Request(Quest quest, Choice choice);  // call it from the quest's mode, again and again; true: under way
// Travel calls this before it uses the quest master's menu to reach a map. True: this feature talks to him instead.
bool TakesOver(int map);

bool holdsNpcMenu(int npcTemplate);  // true: the player must not open this NPC's menu now

bool AnswerMenu(const MyVector<Command>& menu);         // true: answered, so don't show it
void Hear(int npcTemplate, const std::string& speech);  // call it with what an NPC says
}  // namespace AutoDeduvevQuest
