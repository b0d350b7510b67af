/*
 * Paints the frame of the minimap and, below it, a clock with the local time. Without a map image
 * neither is painted, and an open panel can hide the clock while the frame stays.
 */
#include <cstdio>

#include "map/map_image.h"
#include "map/minimap.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "screen/hud/hud.h"
#include "social/TinNhan.h"
#include "social/messages/layout.h"
#include "ui/hud_images.h"

namespace {
// Zoom 1 uses leastClockSize, because smaller digits are unreadable there.
constexpr float clockSize = 6.2f, leastClockSize = 9.2f;
}  // namespace

void GameScr::paintMapBorder(mGraphics& g) {
  if (!TileMap::getMapImage()) return;
  const auto now = mSystem::toLocalTime(mSystem::currentTimeMillisUtc());
  char time[16];
  // The remainders bound the fields, so the text has 8 characters and fits the buffer; % 61 lets a
  // leap second of 60 through.
  std::snprintf(time, sizeof time, "%02d:%02d:%02d", now.tm_hour % 24, now.tm_min % 60, now.tm_sec % 61);
  const Ref<Image>& border = hud::mapBorder;
  const int x = TileMap::getViewportX(), top = TileMap::getViewportY();
  g.drawImage(border, x - 1, top);
  const int y = top + (border ? border->getHeight() : 0) + 1;
  const auto open = getIsTinNhanPanel() ? TinNhan::GetWindow() : panel::popupArea();
  // Tests the panel's right edge and top only. With y = 60, a panel reaching past x hides the
  // clock if its top is at 69, but not at 70.
  const bool isUnderPanel = open.x + open.w > x && open.y < y + 10;
  if (isAnyPanelOpen() && isUnderPanel) return;  // the panel would cover part of the clock
  const float size = mGraphics::zoomLevel == 1 ? leastClockSize : clockSize;
  mFont::style10->drawStringShadowScaled(g, time, x - 1, y, mFont::LEFT, mFont::style8, size);
}
