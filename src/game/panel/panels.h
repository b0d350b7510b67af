#pragma once
// Closes the panels of the current account's game screen.
namespace GameScr {
void closeAllPanels();    // except the messages window; items that were put into a panel return to the bag
void closePlacePanels();  // after a map change or a death: closes shops, trade, zones and so on
}  // namespace GameScr
