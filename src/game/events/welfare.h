#pragma once
// The welfare panel: packages that the server sells or gives for time played and money spent. Of the running TAB.
#include <cstdint>

namespace PhucLoi {
std::int64_t GetCoinBalance();  // as the server told it last
}

namespace GameScr {
void openWelfare();
}  // namespace GameScr
