#pragma once
// Limits the toasts about what the character of the current account receives. The player can also turn them off.
namespace GameScr {
bool getHideReceiveNotice();
void setHideReceiveNotice(bool hide);
bool allowGainNotice();     // true if a toast about experience may be shown: one in 1.5 seconds
bool allowReceiveNotice();  // true if a toast about items or yên may be shown: one in half a second
}  // namespace GameScr
