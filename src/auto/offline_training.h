#pragma once
// Offline training ("Treo tự động"): the server goes on training the character after the player has left, if the player
// wants that.
void TellOfflineTraining();  // sends the current account's setting; does nothing without a connection
