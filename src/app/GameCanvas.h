#pragma once
// Holds the screen, the dialogs and the menu of each account, and updates and paints those of the shown account. Main
// thread, logical pixels. The other canvas_ headers are part of it and needn't be included beside it.
#include <string>

#include "app/canvas_background.h"
#include "app/canvas_dialogs.h"
#include "app/canvas_input.h"
#include "base/array.h"
#include "tabs/tab.h"

class Image;
class mGraphics;
class mScreen;

#define CANVAS_STATE(ROW)                                                                          \
  ROW(bool, isLoading, setLoading, loading, false) /* its screen is neither updated nor painted */ \
  ROW(bool, isFlashing, setFlashing, flashing, false)                                              \
  ROW(int, getFlashTicks, setFlashTicks, flashTicks, 0)                                            \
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

// Of the current account.
Ref<mScreen> getCurrentScreen();
void setCurrentScreen(Ref<mScreen> screen);
CANVAS_STATE(TAB_DECLARE)

void create();       // once, at start
void initScreens();  // when the splash screen ends: creates the login screens of the current account
void update();
void paint(mGraphics& g);
void resetTranslateClip(mGraphics& g);
void paintLoadingIcon(int x, int y, mGraphics& g, bool still);
bool isInView(int x, int y);

Ref<Image> loadImage(const std::string& name);  // from the folder of the zoom level; null if it is missing
Ref<Image> loadImageRaw(const std::string& name);

void resetToLoginScr();  // the current account returns to the start screen in the next tick in which it is shown
void resetToLoginTab();  // the current account returns to the start screen at once
// Says that the server can't be reached. After OK, the account returns to the start screen; a login form stays open.
void showServerUnreachable();

void connect();  // connects the current account to its chosen server
}  // namespace GameCanvas
