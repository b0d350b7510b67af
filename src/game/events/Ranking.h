#pragma once
// The rankings of the server: tabs and sub-tabs on the left, the table of the selected one on the right. Of the current
// account.
namespace Ranking {
void Open();  // calls closeAllPanels() first
}  // namespace Ranking

namespace GameScr {
bool getIsRankingPanel();
}
