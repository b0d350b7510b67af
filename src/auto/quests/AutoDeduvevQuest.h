#pragma once
// Answers the quest master's menus for the modes of the daily tasks and the beast hunt, and for journeys to the map of
// a daily task. Meanwhile the player can't open the quest master's menu.
#include <string>

#include "base/MyVector.h"

class Command;

namespace AutoDeduvevQuest {
enum Quest { Daily, BeastHunt };
enum Choice { Take, Finish, GoToTask };  // GoToTask: the quest master takes the character to the map of the task

bool Request(Quest quest, Choice choice);  // call it again and again from the mode; true: a request is under way
// Travel calls this before it uses the quest master's menu to reach a map. True: this feature uses the menu instead.
bool OnTravelToTaskMap(int map);

bool holdsNpcMenu(int npcTemplate);  // true: the player must not open this NPC's menu now

bool AnswerMenu(const MyVector<Command>& menu);  // true: answered or outdated, so don't show it
void OnNpcSpeech(int npcTemplate, const std::string& speech);
}  // namespace AutoDeduvevQuest
