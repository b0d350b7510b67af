#pragma once
// The panel of the events that are on.
namespace GameScr {
void openActivities();
}  // namespace GameScr
