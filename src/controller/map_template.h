#pragma once
// Requests the tiles of a map that this computer doesn't have. Until they arrive, the map entry (the message that
// enters the map) and the messages after it have to wait. For the current account.
#include "base/ref.h"

class Message;

void awaitMapTemplate(Message& entry);          // keeps the map entry and requests the tiles of the current map
bool waitsForMap(const Ref<Message>& message);  // true: the message is kept and handled after the map entry
void dropMapEntry();  // forgets the waiting map entry, and handles the messages that waited for it
