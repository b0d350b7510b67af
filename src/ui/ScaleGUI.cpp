/*
 * Chooses the window size, then derives the scale and zoom from saved settings and the room on the
 * screen. The order matters: restoreWindowSize() sets the window, init() measures it and sets the
 * scale, and MotherCanvas::create() uses both results to settle the zoom.
 */
#include "ui/ScaleGUI.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "platform/RMS.h"
#include "platform/mGraphics.h"
#include "port/port.h"

namespace {
constexpr const char *widthKey = "vumo.window.width", *heightKey = "vumo.window.height";
constexpr const char* wideKey = "vumo.zoom.x4.wide";
constexpr double wideScale = 20.0 / 27;
constexpr int leastWidth = 400, leastHeight = 240;

int stored(const char* key) {
  // A missing or unreadable value counts as 0, which restoreWindowSize() takes as no saved size.
  return int(std::clamp<std::int64_t>(number(port::get().store.get(key).value_or("")).value_or(0), 0, 100000));
}
}  // namespace

// Restores the last window size. If there is none or the monitor is too small for it, takes the largest 16:9 size up to
// 1280 x 720 that leaves room on the monitor.
void ScaleGUI::restoreWindowSize() {
  port::Size size{stored(widthKey), stored(heightKey)};
  const auto monitor = port::get().host.monitor();
  const bool hasMonitor = monitor.w > 0 && monitor.h > 0;
  const bool isTooLarge = hasMonitor && (size.w > monitor.w || size.h > monitor.h);
  if (size.w < 1 || size.h < 1 || isTooLarge) {
    if (!hasMonitor) return;
    // A monitor of 1366 x 768 gives min(0.96, 0.907, 1) = 0.907, so the window becomes 1161 x 653.
    const double scale = std::min({0.9 * monitor.w / 1280, 0.85 * monitor.h / 720, 1.0});
    size = {int(std::nearbyint(scale * 1280)), int(std::nearbyint(scale * 720))};
  }
  port::get().host.setWindow(size);
}

void ScaleGUI::saveWindowSize(int width, int height) {
  auto& store = port::get().store;
  store.set(widthKey, std::to_string(width));
  store.set(heightKey, std::to_string(height));
  store.flush();
}

void ScaleGUI::init() {
  // The wide variant needs a saved zoom of 4 and enough room: a 1280 x 720 window has a logical
  // size of 1728 x 972, which zoom 4 turns into 432 x 243.
  const bool isWide =
      RMS::loadInt8("lastZoomlevel") == 4 && port::get().store.get(wideKey) == "1" && hasRoomFor(4, true);
  scale = isWide ? wideScale : 1;
  const auto screen = port::get().host.screen();
  logicalWidth = screen.w / scale;
  logicalHeight = screen.h / scale;
}
double ScaleGUI::getDrawScale() { return scale * std::max(1, mGraphics::zoomLevel); }
bool ScaleGUI::hasRoomFor(int zoom, bool isWide) {
  const auto screen = port::get().host.screen();
  const double size = zoom * (isWide ? wideScale : 1);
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
  // A saved value outside 1 to 4 becomes 2. The loop below ends at 1 at the latest, because
  // hasRoomFor() accepts that for every window.
  zoom = saved >= 1 && saved <= 4 ? saved : 2;
  while (!ScaleGUI::hasRoomFor(zoom, ScaleGUI::scale < 1)) zoom--;
  mGraphics::zoomLevel = zoom;
}
// The division drops a remainder, and the 2 extra pixels cover it: 1280 / 3 + 2 = 428, and 428 * 3
// = 1284.
int MotherCanvas::getWidth() { return zoom == 1 ? screenWidth : screenWidth / zoom + 2; }
int MotherCanvas::getHeight() { return zoom == 1 ? screenHeight : screenHeight / zoom + 2; }
