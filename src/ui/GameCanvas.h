#pragma once
// The size of the window's content, the current account's screen, and pictures. This header also includes the other
// parts of GameCanvas: dialogs and input. app/canvas_frame.h updates and paints everything. Main thread, logical
// pixels.
#include <string>

#include "base/array.h"
#include "tabs/tab.h"
#include "ui/canvas_dialogs.h"
#include "ui/canvas_input.h"

class Image;
class mGraphics;
class mScreen;

#define CANVAS_STATE(ROW)                                                                              \
  ROW(bool, isLoading, setLoading, loading, false) /* a map loads: don't update or paint the screen */ \
  ROW(bool, isFlashing, setFlashing, flashing, false)                                                  \
  ROW(int, getFlashTicks, setFlashTicks, flashTicks, 0)                                                \
  ROW(int, getTaskBlinkTicks, setTaskBlinkTicks, taskBlinkTicks, 0)

namespace GameCanvas {
// Size of the screen in logical pixels, and settings that are the same for all accounts.
inline int width = 0, height = 0, halfWidth = 0, halfHeight = 0;
inline bool lowGraphic = false;  // the player's setting for reduced graphics
inline bool altKeyMap = false, isGprs = true;
bool isReduced();  // lowGraphic, or zoom level 1: leave out weather, camera shake and other decoration

inline int gameTick = 0;                            // counts updates from 0 to 10000, for animations
inline bool blinkShort = false, blinkLong = false;  // true for one update every 780 ms (short) or 7800 ms (long)
inline bool showHealthWarning = false;

inline Ref<Image> loadingSprite;
inline Array<Ref<Image>> borderImages = Array<Ref<Image>>(5);

// The screen and its state, for the current account.
Ref<mScreen> getCurrentScreen();
void setCurrentScreen(Ref<mScreen> screen);
CANVAS_STATE(TAB_DECLARE)

void resetTranslateClip(mGraphics& g);
void paintLoadingIcon(int x, int y, mGraphics& g, bool still);

Ref<Image> loadImage(const std::string& name);  // from the folder of the zoom level; null if it is missing
Ref<Image> loadImageRaw(const std::string& name);
}  // namespace GameCanvas
