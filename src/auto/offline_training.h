#pragma once
// Offline training ("Treo tự động"): if the player wants that, the server goes on training the character after the
// player has left the game.
void SendOfflineTraining();  // tells the server the setting of the current account, if there is a connection
