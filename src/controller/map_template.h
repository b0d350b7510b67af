#pragma once
// Requests the tiles of a map that this computer doesn't have. Until they arrive, the message that enters the map has
// to wait, and all messages after it. For the current account.
#include "base/ref.h"

class Message;

void awaitMapTemplate(Message& entry);          // keeps the message and requests the tiles of the current map
bool waitsForMap(const Ref<Message>& message);  // true: the message is kept and handled after the map entry
void dropMapEntry();  // forgets the waiting message, because the server has sent another map entry
// If the tiles of the first map haven't arrived, treats the connection as lost, because they are requested only once
// for each connection.
void endFirstMap();
