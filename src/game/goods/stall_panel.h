#pragma once
// The panel of the own stall, where other players buy. For the current account.
namespace GameScr {
void clearStallPrice();  // call it when the panel opens
}
