#pragma once
// The chat box at the bottom of the screen, with the last lines of the chat channels. Folded it shows two lines;
// unfolded it can be scrolled. The mail button is above it.
#include "ui/area.h"

class mGraphics;

namespace GameScr {
Area chatBox();  // its width is 0 or less if the screen has no room for it
Area mailButton();
int chatTextWidth();  // the room for a line of text
void updateChatBox();
void paintChatBox(mGraphics& g);
bool getIsPaintChatSummary();     // the player's setting: the chat box is shown
bool getIsChatSummaryExpanded();  // false: the box is folded
bool touchChatBox();              // true: the chat box or the mail button has used the pointer
}  // namespace GameScr
