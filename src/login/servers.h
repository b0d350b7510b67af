#pragma once
// The server that the current account plays on, as an index of the list of servers. Main thread.
namespace servers {
int count();
bool isValidIndex(int index);
int chosen();
int saved();             // the last one that was chosen, or the default of the list
void use(int index);     // sets the server for the next connection and loads the saved login data
void choose(int index);  // like use(), but also saves the choice and connects
void onNewList();        // call it when the list has changed: connects to the saved server, unless reconnecting
}  // namespace servers
