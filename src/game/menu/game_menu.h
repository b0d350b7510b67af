#pragma once
// The running TAB's main menu and the smaller ones that it leads to.
namespace GameScr {
void openAccountProtection();
void openChatBlocking();  // the world channel and private messages
void openErrorReport();   // to the administrators
void askSuicide();        // neither a slip of the finger nor a word to a friend kills anybody
void openMainMenu();      // quick switches of the automatic play, leaving and others
}  // namespace GameScr
