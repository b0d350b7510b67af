#pragma once
// Paints the HUD of the shown account. screen_paint.cpp calls these functions as layers; each paints nothing while it
// has nothing to show. The places of the touch controls are in hud_areas.h.
#include "tabs/tab.h"

class mGraphics;

namespace GameScr {
// isInterfaceHidden: only the world, open panels, soft keys and the chat line are painted.
#define HUD_STATE(ROW) ROW(bool, isInterfaceHidden, setInterfaceHidden, hidden, false)
HUD_STATE(TAB_DECLARE)
inline bool isLogoShown = true;  // the same for all accounts

// Layers of the world, in map pixels
void paintWaypointArrows(mGraphics& g);
void paintNames(mGraphics& g);  // with the health bars and marks of players and NPCs
void paintFlyTexts(mGraphics& g);
void paintLanterns(mGraphics& g);
void paintHitSplashes(mGraphics& g);
void paintKeySequence(mGraphics& g);  // over the own character

// Layers over the world, in pixels of the screen
void paintFocusMarker(mGraphics& g);  // over the player in focus
void paintStatusBar(mGraphics& g);
void paintLogo(mGraphics& g);
void paintMapBorder(mGraphics& g);  // around the minimap, with the clock below it
void paintInfoBlock(mGraphics& g);  // the tracker and the lines below it
void paintTouchControls(mGraphics& g);
void paintTimeCountdowns(mGraphics& g);
int countdownsBottom();
// The x at which a row of text at the right edge of the screen has to end, so that it doesn't cover the account strip
// or the page button.
int rightEndOfRow(int y, int height);
}  // namespace GameScr
