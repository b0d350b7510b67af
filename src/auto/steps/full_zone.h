#pragma once
// A zone that lets nobody in is not waited for without end.

// Asked in every tick by a character that wants to go there. False: the zone has been full for long, it fights where it
// stands; after some minutes the zone is worth a try again.
bool isWorthWaitingFor(int map, int zone);
