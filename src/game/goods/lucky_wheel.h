#pragma once
// The lucky wheel, for the current account. The state of the draw is only known while the popup is open. The wheel and
// the coin bets share a row of tabs.
#include <string>

class mGraphics;

namespace GameScr {
struct WheelState {
  int secondsLeft = 0;
  std::string title;
  int ratePercent = 0;  // chance of winning; rateDecimals: the digits after the point
  std::string rateDecimals;
  int players = 0;
  std::string winner;
  int kind = 0;  // 1 "Vip", 0 "Thường"
  std::string ownStake;
};
bool getIsLuckyWheelPanel();
void onLuckyWheelState(const WheelState& state);

void paintLuckyWheelTabs(mGraphics& g, int selected);
void chooseLuckyWheelTab(int selected);  // opens another tab if the player chooses it; selected: the open tab
void openLuckyWheel(int index);          // index of the tab: 0 "Vip", 1 "Thường", 2 and 3 the coin bets
}  // namespace GameScr
