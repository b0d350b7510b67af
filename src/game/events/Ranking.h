#pragma once
// The rankings panel of the current account: tabs and sub-tabs on the left, the table of the selected one on the right.
namespace Ranking {
void Open();  // calls closeAllPanels() first
}  // namespace Ranking

namespace GameScr {
bool getIsRankingPanel();
}
