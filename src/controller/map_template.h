#pragma once
// The tiles of a map that this machine lacks. They are asked for once, while the message that enters the map waits for
// them, and all that comes after it. Of the running TAB.
#include "base/ref.h"

class Message;

void awaitMapTemplate(Message& entry);          // of the current map
bool waitsForMap(const Ref<Message>& message);  // true: it is handled when the map is there
void dropMapEntry();                            // another one has come
void endFirstMap();                             // whose tiles have not come: only another link is asked for them anew

void loadInfoMap(Message& entry);  // goes on with the entry, from where it was kept (map_entry.cpp)
void stayOnMap();                  // the change that was asked for has been refused: in front of the exit (same file)
