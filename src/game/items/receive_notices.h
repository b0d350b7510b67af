#pragma once
// Whether the running TAB's player is told what the character receives: a setting, and never too often.
namespace GameScr {
bool getHideReceiveNotice();
void setHideReceiveNotice(bool hide);
bool allowGainNotice();     // experience; every 1.5 seconds
bool allowReceiveNotice();  // items; every half second
}  // namespace GameScr
