#pragma once
// Requests the tiles of a map that this computer doesn't have. Until they arrive, the message that enters the map has
// to wait, and all messages after it. For the current account.
#include "base/ref.h"

class Message;

void awaitMapTemplate(Message& entry);          // keeps the message and requests the tiles of the current map
bool waitsForMap(const Ref<Message>& message);  // true: the message is kept and handled after the map entry
void dropMapEntry();  // forgets the waiting message, because the server has sent another map entry
// Call it if the first map after the login takes too long. If its tiles are missing, treats the connection as lost: the
// next connection requests them again.
void giveUpFirstMap();
