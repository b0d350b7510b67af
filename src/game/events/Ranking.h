#pragma once
// The rankings of the server: tabs and sub-tabs on the left, one table of them on the right. Of the running TAB.
namespace Ranking {
void Open();  // closes other panels
}  // namespace Ranking
