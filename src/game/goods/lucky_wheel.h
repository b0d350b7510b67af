#pragma once
// The lucky wheel of the running TAB, as the server tells it while its popup is open. The popup shares its row of tabs
// with the coin bets.
#include <string>

class mGraphics;

namespace GameScr {
struct WheelState {
  int secondsLeft = 0;
  std::string title;
  int ratePercent = 0;  // of winning, and its decimals
  std::string rateDecimals;
  int players = 0;
  std::string winner;
  int kind = 0;  // 1 "Vip", 0 "Thường"
  std::string ownStake;
};
void onLuckyWheelState(const WheelState& state);

void openCoinBets(int room);  // 0 "Vip", 1 "Thường": the other two tabs
void paintLuckyWheelTabs(mGraphics& g, int selected);
void chooseLuckyWheelTab(int selected);  // opens the one that was tapped
void openLuckyWheel(int kind);
}  // namespace GameScr
