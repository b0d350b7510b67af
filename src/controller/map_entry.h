#pragma once
// Shows the map that the character of the current account enters.
class Message;

// Reads the contents of the map and shows them. Call it after the tiles of the map were loaded. The caller has already
// read the beginning of the message, up to the zone. Even if the rest is incomplete, the character is on the map
// afterwards.
void loadInfoMap(Message& entry);
