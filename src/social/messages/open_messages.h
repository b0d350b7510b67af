#pragma once
// Opens the messages window of the current account.
namespace GameScr {
void openMail();
void openMessages();  // opens the window at the latest unread private conversation, or where it was left
// Opens the latest private conversation that the HUD reports, or the list of conversations if there is none.
void readPrivateMessages();
void readGroupMessages();  // opens the clan channel if it has new messages, else the party channel
}  // namespace GameScr
