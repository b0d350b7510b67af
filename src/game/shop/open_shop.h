#pragma once
// Shops and services by their number.
namespace GameScr {
void openShop(int type);  // shops and services by their number, 40 the settings
}  // namespace GameScr
