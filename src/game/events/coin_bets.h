#pragma once
// The panel for betting coins on a draw. It belongs to the lucky wheel's row of tabs.
namespace GameScr {
void openCoinBets(int room);  // 0 "Vip", 1 "Thường"
}  // namespace GameScr
