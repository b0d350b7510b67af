#pragma once
// The quest master's menus, which the daily tasks and the beast hunt answer by themselves. While they do, no menu of
// the quest master comes for the player.
#include <string>

#include "base/MyVector.h"

class Command;

namespace AutoDeduvevQuest {
enum Quest { Daily, BeastHunt };
enum Deed { Take, Finish, Leave };  // Leave: to where the order leads

bool Request(Quest quest, Deed action);  // from the mode of that quest; asked again and again
bool OnTravelToTaskMap(int map);         // true: the quest master takes the character there

bool holdsNpcMenu(int npcTemplate);  // the player is not to disturb

bool AnswerMenu(const MyVector<Command>& menu);  // true: taken, the player is not asked
void Hear(int npcTemplate, const std::string& speech);
}  // namespace AutoDeduvevQuest
