#pragma once
// The server's order to hunt: the running TAB's character takes one monster after another while it attacks by itself.
namespace GameScr {
void startAreaHunt(int range);  // pixels from here; a large one means wherever the character is
void endAreaHunt();
}  // namespace GameScr
