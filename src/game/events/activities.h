#pragma once
// The activities panel: news, daily activities, the check-in calendar and the character's tasks.
namespace GameScr {
void openActivities();
}  // namespace GameScr
