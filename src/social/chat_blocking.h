#pragma once
// The menu in which the player blocks the world channel or private messages of the current account.
namespace GameScr {
void openChatBlocking();
}
