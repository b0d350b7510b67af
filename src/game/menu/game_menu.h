#pragma once
// The main menu. For the current account.
namespace GameScr {
void askSuicide();  // asks first, because it may have been chosen by accident
void openMainMenu();
}  // namespace GameScr
