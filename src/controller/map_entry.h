#pragma once
// Shows the map that the character of the current account enters.
class Message;

// Reads what is on the map and shows it. Call it when the tiles of the map are there; entry is read up to the map's
// zone. Even if the rest of the message is incomplete, the character is on the map afterwards.
void loadInfoMap(Message& entry);
