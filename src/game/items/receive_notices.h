#pragma once
// Limits the toasts about what the character of the current account receives. The player can also switch them off.
namespace GameScr {
bool getHideReceiveNotice();
void setHideReceiveNotice(bool hide);
bool allowGainNotice();     // about experience: one in 1.5 seconds
bool allowReceiveNotice();  // about items: one in half a second
}  // namespace GameScr
