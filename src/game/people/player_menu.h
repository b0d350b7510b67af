#pragma once
namespace GameScr {
void openPlayerActionMenu();  // a menu of what the player can do with the player in focus
}  // namespace GameScr
