#pragma once
#include "world/kinds.h"
// The quest master's menus, which the daily tasks and the beast hunt answer by themselves. While they do, the player's
// own requests to him are held back.
#include <string>

namespace AutoDeduvevQuest {
enum Quest { Daily, BeastHunt };
enum Deed { Take, Finish, Leave };  // Leave: he takes one to where the order leads

bool Request(Quest quest, Deed action);  // from the mode of that quest; asked again and again
bool OnTravelToTaskMap(int map);         // true: he takes the character there

bool allowsMenuRequest(int npcTemplate);
bool holdsNpcMenu(int npcTemplate);
bool allowsOptionSelect(int npcTemplate);
}  // namespace AutoDeduvevQuest
