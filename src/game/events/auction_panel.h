#pragma once
// The auction panel of the current account. Opening it closes all other panels.
namespace GameScr {
void openAuction();
}  // namespace GameScr
