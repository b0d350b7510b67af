#pragma once
// The panel in which the player offers an item on the market. For the current account.
namespace GameScr {
void clearStallPrice();  // call when the panel opens
}
