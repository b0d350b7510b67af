#pragma once
// Opens, shows and closes the accounts of the window. Main thread.
namespace ClientBootstrap {
bool bootstrapTab(int tab);  // true if the account is ready, also if it was before
void bindNetwork();          // sets the session, service and controller of the current account
void switchTab(int tab);
void closeTab(int tab);
void reopenTabs();  // opens the accounts that had a character when the program ended
}  // namespace ClientBootstrap
