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
  ROW(Array<Ref<Image>>, getBgLayers, setBgLayers, layers, {})           \
  ROW(Array<int>, getBgLayerWidths, setBgLayerWidths, layerWidths, {})   \
  ROW(Array<int>, getBgLayerShifts, setBgLayerShifts, layerShifts, {})   \
  ROW(int, getBgFillColor, setBgFillColor, fillColor, 0)                 \
  ROW(int, getBgFillHeight, setBgFillHeight, fillHeight, 0)              \
  ROW(int, getBgY0, setBgY0, y0, 0)                                      \
  ROW(int, getBgY1, setBgY1, y1, 0)                                      \
  ROW(int, getBgY2, setBgY2, y2, 0)                                      \
  ROW(int, getBgY3, setBgY3, y3, 0)                                      \
  ROW(int, getBgFarY0, setBgFarY0, farY0, 0)                             \
  ROW(int, getBgFarY1, setBgFarY1, farY1, 0)                             \
  ROW(Ref<Image>, getBgSun, setBgSun, sun, nullptr)                      \
  ROW(int, getBgSunX, setBgSunX, sunX, 0)                                \
  ROW(int, getBgSunY, setBgSunY, sunY, 0)                                \
  ROW(Ref<Image>, getBgCloud, setBgCloud, cloud, nullptr)                \
  ROW(Array<int>, getBgCloudX, setBgCloudX, cloudX, {})                  \
  ROW(Array<int>, getBgCloudY, setBgCloudY, cloudY, {})                  \
  ROW(Ref<Image>, getBgCloudStrip, setBgCloudStrip, cloudStrip, nullptr) \
  ROW(Ref<Image>, getBgFogCloud, setBgFogCloud, fogCloud, nullptr)

namespace GameCanvas {
BACKGROUND_STATE(TAB_DECLARE)

void loadBackground(int type);  // does nothing for the type that is loaded
void paintBackground(mGraphics& g);
void updateFlash();
void updateClouds();

void loadPuffImages();
bool startDust(int side, int x, int y);  // false: not shown
void updateDust();
void paintDust(mGraphics& g);
inline bool startSplash(int, int) { return false; }  // water splashes have never been shown
}  // namespace GameCanvas
