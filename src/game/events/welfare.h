#pragma once
// The welfare panel: packages that the server sells or gives for time played and money spent. Of the current account.
#include <cstdint>

namespace PhucLoi {
std::int64_t GetCoinBalance();  // as last received from the server
}

namespace GameScr {
void openWelfare();
}  // namespace GameScr
