#pragma once
// Returns the current account to its start screen, and connects it from there. Part of GameCanvas. Main thread.
namespace GameCanvas {
void initScreens();      // creates the login screens; called when the splash screen ends
void resetToLoginScr();  // returns to the start screen in the next tick in which the account is shown
void returnIfDue();      // called in each tick of the shown account, for resetToLoginScr()
void resetToLoginTab();  // returns to the start screen at once
// Says that the server can't be reached. After OK, the account returns to the start screen; a login form stays open.
void showServerUnreachable();

void connect();  // connects to the chosen server
}  // namespace GameCanvas
