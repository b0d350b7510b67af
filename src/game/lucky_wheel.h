#pragma once
// The lucky wheel of the running TAB, as the server tells it while its popup is open.
#include <string>

namespace GameScr {
struct WheelState {
  std::string popupTitle;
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
}  // namespace GameScr
