#pragma once
// Opens, shows and closes the accounts of the window. Main thread.
namespace ClientBootstrap {
bool bootstrapTab(int tab);  // prepares the account if it isn't ready yet; false: that has failed
void bindNetwork();          // sets the session, service and controller of the current account
void switchTab(int tab);
void closeTab(int tab);
void reopenTabs();  // at the start: opens accounts 2 to 6 if the name of their last character is saved
}  // namespace ClientBootstrap
