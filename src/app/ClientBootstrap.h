#pragma once
// The life of a TAB: made ready, shown, closed. Main thread.
namespace ClientBootstrap {
bool bootstrapTab(int tab);  // true when it is ready afterwards
void bindNetwork();          // the running TAB's session, encoder and controller
void switchTab(int tab);
void closeTab(int tab);
void reopenTabs();  // that were open when the program ended
}  // namespace ClientBootstrap
