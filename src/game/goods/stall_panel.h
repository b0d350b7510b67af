#pragma once
// The panel in which the character of the current account offers an item on the market.
namespace GameScr {
bool getIsStallPanel();
}
