#pragma once
// The main menu of the game, for the current account.
namespace GameScr {
void askSuicide();  // lets the character die, if the player confirms it
void openMainMenu();
}  // namespace GameScr
