#pragma once
// The welfare panel of the current account: packages that the server sells or gives for time played and money spent.
#include <cstdint>

namespace PhucLoi {
std::int64_t GetCoinBalance();  // as last received from the server
}

namespace GameScr {
bool getIsPhucLoiPanel();
void openWelfare();
}  // namespace GameScr
