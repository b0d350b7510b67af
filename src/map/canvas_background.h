#pragma once
// The background of the map and of the login screens (sky, landscape, sun, clouds), and its flashes. Part of
// GameCanvas. There are 17 backgrounds, type 0 to 16. With reduced graphics there is only a plain sky.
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

// Starts loading this type's background, unless it is loaded or loading already. In night mode, the type is always 2.
void loadBackground(int type);
void finishLoadingBackground();  // shows the background if all of its pictures are loaded
void paintBackground(mGraphics& g);
void updateFlash();
void updateClouds();
}  // namespace GameCanvas
