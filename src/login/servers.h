#pragma once
// Which server of the list the running TAB plays on. Main thread.
namespace servers {
int count();
bool isThere(int index);
int chosen();
int saved();             // the one that was chosen last, or the list's own choice
void use(int index);     // the TAB connects there from now on, with the account kept for it
void choose(int index);  // the player has: it is saved, and connected
void onNewList();
}  // namespace servers
