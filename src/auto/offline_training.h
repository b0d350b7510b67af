#pragma once
// The server goes on training a character that has left, when the player wants that ("Treo tự động").
void TellOfflineTraining();  // as it is set for the running TAB; nothing while there is no link
