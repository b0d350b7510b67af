#pragma once
// Limits the toasts about what the character of the current account receives. The player can also turn them off.
namespace GameScr {
bool getHideReceiveNotice();
void setHideReceiveNotice(bool hide);
bool allowGainNotice();     // true if a toast about experience may be shown now, at most one every 1.5 s
bool allowReceiveNotice();  // true if a toast about items or yên may be shown now, at most two a second
}  // namespace GameScr
