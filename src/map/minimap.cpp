/*
 * Shows a scrolling part of the picture from getMapImage(), with a frame and marks on top.
 * setViewport() sets its place and size on the screen, updateMinimapTarget() works out which part
 * of the map to show, and easeMinimap() moves towards it. paintMinimap() draws from the position
 * reached so far, and takeMinimapTap() tests the same screen rectangle. They all share the State
 * of the current tab.
 */
#include "map/minimap.h"

#include <algorithm>

#include "map/eased.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/people.h"

namespace {
using namespace TileMap;
constexpr int outerFrame = 0x503A0A, innerFrame = 0x866318;
constexpr int ownMark = 0xFF0000, markEdge = 0xFFFFFF;

struct State {
  MINIMAP_STATE(TAB_FIELD)
  Eased x, y;  // the top left corner of the visible part
};

int lengthOf(int tiles) { return tiles * minimapTileSize; }

// The position at which the visible part of the map should begin, along one axis: the own character is in the middle,
// but nothing beyond the edge of the map is shown.
int targetFor(int character, int map, int viewport) {
  // With a map of 200 pixels and a viewport of 60, a character at 1200 gives 100 - 30 = 70, and
  // one at 240 gives -10, raised to 0. The inner max() keeps the upper bound from falling below 0
  // when the map is smaller than the viewport, as std::clamp needs.
  return std::clamp(character / minimapScale - viewport / 2, 0, std::max(0, map - viewport));
}

void paintFrame(mGraphics& g, int w, int h) {
  g.setColor(0);
  g.fillRect(-2, -2, w + 2, h);
  g.setClip(-2, -2, w + 4, h + 4);
  g.setColor(outerFrame);
  g.drawRect(-2, -2, w + 2, h);
  g.setColor(innerFrame);
  g.drawRect(-1, -1, w, h - 2);
}

void paintParty(mGraphics& g, const State& s) {
  // The marks blink: they show for 8 ticks, then vanish for 2.
  if (GameCanvas::gameTick % 10 > 7) return;
  const auto own = Char::ownChar();
  for (auto& entry : GameScr::getPartyMembers()) {
    const auto member = entry ? entry->member.get() : nullptr;
    if (!member || member == own) continue;
    const int x = std::clamp(member->x / minimapScale, s.x.position, s.x.position + s.viewportWidth);
    const int y = std::clamp(member->y / minimapScale, s.y.position, s.y.position + s.viewportHeight);
    paintMapMark(g, x, y, peopleMark);
  }
}
}  // namespace

namespace TileMap {
MINIMAP_STATE(TAB_DEFINE)

void setViewport(int x, int y, int width, int height) {
  setViewportX(x);
  setViewportY(y);
  setViewportWidth(width);
  setViewportHeight(height);
}

void updateMinimapTarget() {
  auto& s = tab<State>();
  const auto own = Char::ownChar();
  s.x.target = targetFor(own->x, lengthOf(getColumns()), s.viewportWidth);
  s.y.target = targetFor(own->y, lengthOf(getRows()), s.viewportHeight);
}

void easeMinimap() {
  auto& s = tab<State>();
  s.x.step(4);
  s.y.step(4);
}

void paintMapMark(mGraphics& g, int x, int y, int rgb) {
  g.setColor(markEdge);
  g.fillRect(x - 2, y - 2, 5, 5);
  g.setColor(rgb);
  g.fillRect(x - 1, y - 1, 3, 3);
}

void paintMinimap(mGraphics& g) {
  const auto& s = tab<State>();
  const auto image = getMapImage();
  if (!image) return;
  const int w = s.viewportWidth, h = s.viewportHeight;
  GameCanvas::resetTranslateClip(g);
  g.translate(s.viewportX + 1, s.viewportY + 2);
  paintFrame(g, w, h);
  // Set before the next translate(), so the clip is given relative to the viewport. After it, the
  // picture and the marks use positions on the whole map.
  g.setClip(0, 0, w - 2, h - 3);
  g.translate(-s.x.position, -s.y.position);
  g.drawImage(image, 0, 0);
  const auto own = Char::ownChar();
  paintMapMark(g, own->x / minimapScale, own->y / minimapScale, ownMark);
  paintParty(g, s);
}

bool takeMinimapTap() {
  const auto& s = tab<State>();
  const bool isTap = GameCanvas::isPointerJustRelease() && GameCanvas::isPointerClick() &&
                     GameCanvas::isPointerIn(s.viewportX, s.viewportY, s.viewportWidth, s.viewportHeight);
  // Only a tap inside the viewport is used up; other taps stay for other controls.
  if (isTap) GameCanvas::clearPointer();
  return isTap;
}
}  // namespace TileMap
