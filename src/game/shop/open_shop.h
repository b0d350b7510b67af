#pragma once
// Opens shops and services.
namespace GameScr {
void openShop(int type);  // type: number of the shop or service; 40: the settings
}  // namespace GameScr
