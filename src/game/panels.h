#pragma once
// Opening and closing the panels of the running TAB's game screen.
namespace GameScr {
void closeAllPanels();  // what was staged in them goes back into the bag
}
