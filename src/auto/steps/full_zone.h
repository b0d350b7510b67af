#pragma once
// A zone that lets nobody in is not waited for without end.

// Asked in every tick by who wants to go there. False: it has been shut for long, better fight where one stands; after
// some minutes it is worth a try again.
bool isWorthWaitingFor(int map, int zone);
