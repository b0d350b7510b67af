#pragma once
// How the running TAB's player gets to the messages window, and from a name to that player.
class Value;

namespace GameScr {
void openMail();
void openMessages();         // the messages window, where it was left
void readPrivateMessages();  // the conversation that has something new
void readGroupMessages();    // clan or party, whichever has
void openPlayerMenu(const Value& name);
}  // namespace GameScr
