#pragma once
// The automatic refining of the two high stones, nine at a time, as the running TAB's settings want it.
namespace GameScr {
void refineHighStones();  // one tick
}
