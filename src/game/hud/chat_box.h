#pragma once
// The last lines of all channels at the bottom of the screen, between the controls of both hands. Folded it shows two;
// unfolded it can be scrolled. Above it stands the button of the mail.
#include "ui/area.h"

class mGraphics;

namespace GameScr {
Area chatBox();  // without a width there is no room for it
Area mailButton();
int chatTextWidth();  // of a line
void updateChatBox();
void paintChatBox(mGraphics& g);
bool touchChatBox();  // true: the tap was for it
}  // namespace GameScr
