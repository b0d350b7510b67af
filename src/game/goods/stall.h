#pragma once
// The own stall, where other players buy.
namespace GameScr {
void startStall(bool isOpen);  // true: opens the panel, with an empty price; false: closes it
}
