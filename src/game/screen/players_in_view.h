#pragma once
// Whoever comes back into the running TAB's view after a while may look different by now: the server is asked.
namespace GameScr {
void askForReturnedPlayers();  // one tick
}
