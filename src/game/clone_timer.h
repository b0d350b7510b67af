#pragma once
// How long the running TAB's clone stays: shown on the icon of the skill that called it.
class mGraphics;

namespace GameScr {
void setCloneTimer(int seconds);                   // 0 or less: none
bool paintCloneTimer(mGraphics& g, int x, int y);  // false: there is nothing to show
}  // namespace GameScr
