#pragma once
// The picture around the world, as the layers that the game screen's paint table puts in order. Each paints nothing
// while it has nothing to show. Only the TAB on screen is painted. Where the touch controls stand says hud_touch.h.
#include "tabs/tab.h"

class mGraphics;

namespace GameScr {
#define HUD_STATE(ROW) ROW(bool, isInterfaceHidden, setInterfaceHidden, hidden, false) /* nothing but the world */
HUD_STATE(TAB_DECLARE)

// In map pixels, among the actors
void paintWaypointArrows(mGraphics& g);
void paintNames(mGraphics& g);  // with the bars below them
void paintFlyTexts(mGraphics& g);
void paintLanterns(mGraphics& g);
void paintHitSplashes(mGraphics& g);
void paintKeySequence(mGraphics& g);  // over the own character

// In pixels of the screen
void paintFocusMarker(mGraphics& g);  // over the player in focus
void paintStatusBar(mGraphics& g);
void paintInfoBlock(mGraphics& g);  // the tracker and the lines below it
void paintTouchControls(mGraphics& g);
void paintTimeCountdowns(mGraphics& g);
int countdownsBottom();
int rowEnd(int y, int height);  // of what stands at the right edge: the strip of accounts or a button may be there
}  // namespace GameScr
