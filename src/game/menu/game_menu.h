#pragma once
// The main menu and its submenus. For the current account.
namespace GameScr {
void openAccountProtection();
void openChatBlocking();  // the world channel and private messages
void openErrorReport();   // to the administrators
void askSuicide();        // asks first, because it may have been chosen by accident
void openMainMenu();      // quick switches of the automatic play, leaving and others
}  // namespace GameScr
