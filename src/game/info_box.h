#pragma once
// The game screen's message box: a title and a text with a scroll bar.
namespace GameScr {
inline void closeInfoBox() {}
}  // namespace GameScr
