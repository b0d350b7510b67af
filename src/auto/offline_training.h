#pragma once
// Offline training ("Treo tự động"): if the player wants that, the server goes on training the character after the
// player has left the game.
void TellOfflineTraining();  // sends the current account's setting; does nothing without a connection
