#pragma once
// The auction panel of the current account. Opening it calls closeAllPanels() first.
namespace GameScr {
void openAuction();
}  // namespace GameScr
