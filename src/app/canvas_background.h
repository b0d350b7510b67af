#pragma once
// The landscape behind a TAB's map (sky, layers, sun, clouds) and the small dust puffs, part of GameCanvas.
// Types 0-16. Reduced graphics show a plain sky and no puffs.
#include "base/array.h"
#include "tabs/tab.h"

class Image;
class mGraphics;

#define BACKGROUND_STATE(ROW)                                            \
  ROW(int, getBgType, setBgType, type, -1)                               \
  ROW(int, getBgLoadedType, setBgLoadedType, loadedType, -10)            \
  ROW(bool, isBgReady, setBgReady, ready, false)                         \
  ROW(int, getBgFillColor, setBgFillColor, fillColor, 0)                 \
  ROW(Array<int>, getBgCloudX, setBgCloudX, cloudX, {})                  \
  ROW(Ref<Image>, getBgCloudStrip, setBgCloudStrip, cloudStrip, nullptr) \
  ROW(Ref<Image>, getBgFogCloud, setBgFogCloud, fogCloud, nullptr)

namespace GameCanvas {
BACKGROUND_STATE(TAB_DECLARE)

void loadBackground(int type);  // begins to; does nothing for the type that is loaded
void takeBackground();          // shows it once all of it is there
void paintBackground(mGraphics& g);
void updateFlash();
void updateClouds();

void loadPuffImages();
bool startDust(int side, int x, int y);  // false: not shown
void updateDust();
void paintDust(mGraphics& g);
}  // namespace GameCanvas
