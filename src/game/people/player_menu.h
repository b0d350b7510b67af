#pragma once
namespace GameScr {
void openPlayerActionMenu();  // what the player can do with the selected player
}  // namespace GameScr
