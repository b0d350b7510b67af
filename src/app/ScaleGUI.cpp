/*
 * Works out the draw scale and the whole-number zoom from the saved choices and the size of the
 * window. init must run before create, which reads both the scale and the logical size that init
 * sets.
 */
#include "app/ScaleGUI.h"

#include <algorithm>

#include "platform/RMS.h"
#include "platform/mGraphics.h"
#include "port/port.h"

namespace {
constexpr const char* wideKey = "vumo.zoom.x4.wide";
constexpr double wideScale = 20.0 / 27;
constexpr int leastWidth = 400, leastHeight = 240;
}  // namespace

void ScaleGUI::init() {
  const bool isWide =
      RMS::loadInt8("lastZoomlevel") == 4 && port::get().store.get(wideKey) == "1" && hasRoomFor(4, true);
  // On a window of 1920 x 1080, zoom 4 takes 4 * 20 / 27 = 2.96 pixels, which leaves 648 x 364, so
  // wide is allowed.
  scale = isWide ? wideScale : 1;
  const auto screen = port::get().host.screen();
  logicalWidth = screen.w / scale;
  logicalHeight = screen.h / scale;
}
double ScaleGUI::getDrawScale() { return scale * std::max(1, mGraphics::zoomLevel); }
bool ScaleGUI::hasRoomFor(int zoom, bool isWide) {
  const auto screen = port::get().host.screen();
  const double size = zoom * (isWide ? wideScale : 1);
  // Zoom 1 fits any window, which ends the loop in create.
  return zoom == 1 || (screen.w / size >= leastWidth && screen.h / size >= leastHeight);
}
void ScaleGUI::saveWideZoom(bool on) {
  port::get().store.set(wideKey, on ? "1" : "0");
  port::get().store.flush();
}

void MotherCanvas::create() {
  screenWidth = int(ScaleGUI::logicalWidth);
  screenHeight = int(ScaleGUI::logicalHeight);
  const int saved = RMS::loadInt8("lastZoomlevel");
  // A saved value outside 1 to 4 counts as 2.
  zoom = saved >= 1 && saved <= 4 ? saved : 2;
  while (!ScaleGUI::hasRoomFor(zoom, ScaleGUI::scale < 1)) zoom--;
  mGraphics::zoomLevel = zoom;
}
int MotherCanvas::getWidth() { return zoom == 1 ? screenWidth : screenWidth / zoom + 2; }
int MotherCanvas::getHeight() { return zoom == 1 ? screenHeight : screenHeight / zoom + 2; }
