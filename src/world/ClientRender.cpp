#include "world/ClientRender.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "platform/ClientFps.h"
#include "platform/mGraphics.h"
#include "port/clock.h"
#include "port/port.h"
#include "tabs/ClientManager.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/camera.h"
#include "world/characters/Char.h"

namespace {
constexpr int jump = 96;  // in pixels; a longer move in one tick isn't smoothed

// The state of the shown account at the last tick.
struct Shown {
  Weak<Char> ownChar;
  int charState = 0;
  int mapId = -1;
  double time = 0;
  bool breaksMotion = true;  // everything is painted at its new position at once

  bool isStillShown() const {
    const auto own = Char::peekOwnChar();
    return own && ownChar.get() == own && mapId == TileMap::getMapId() && !Char::isMapChangeRequested();
  }
} last;

float progress = 1;     // how far the current paint is between the last two ticks; 1 outside of painting
bool isMoving = false;  // since the last tick, something other than the weather was painted between two positions
const ClientRender::EntityScope* innermost = nullptr;
struct {
  int x, y;
  float restX, restY;
} camera;  // its position in the current paint, split as in EntityScope

bool isGone(int state) { return state == Char::STATE_DEAD || state == Char::STATE_REMOVED; }

// True if things can't move smoothly from the last tick to this one: after a change of account, map or character, and
// if the character has died, revived or moved very far.
bool breaksMotion(const Char& own) {
  if (!last.isStillShown() || own.hasJumped()) return true;
  return own.state != last.charState && (isGone(own.state) || isGone(last.charState));
}

int nearest(float v) { return int(std::nearbyint(v)); }

float exact(const Moving& m, const Coordinate& c) {
  const int from = c.oneTickAgo();
  if (from == c || m.hasJumped()) return float(c);
  isMoving = true;
  return ClientRender::Between(from, c);
}

// Returns the fraction of a pixel that mGraphics adds to the next drawing. Inside an EntityScope, that is the object's
// fraction minus the camera's. Outside, the map gets the camera's fraction with the opposite sign, and things with a
// fixed place on the screen get 0.
mGraphics::Shift shiftOf(int translateX, int translateY) {
  if (innermost) return {innermost->restX - camera.restX, innermost->restY - camera.restY};
  const bool isWorld = translateY == -camera.y && translateX == -camera.x;
  return isWorld ? mGraphics::Shift{-camera.restX, -camera.restY} : mGraphics::Shift{0, 0};
}
}  // namespace

int Moving::paintedX() const { return nearest(exact(*this, x)); }
int Moving::paintedY() const { return nearest(exact(*this, y)); }
bool Moving::hasJumped() const { return std::abs(x - x.oneTickAgo()) > jump || std::abs(y - y.oneTickAgo()) > jump; }

namespace ClientRender {
void CaptureFrame() {
  ClientFps::CountLogic();
  Coordinate::tick++;
  if (const auto own = Char::peekOwnChar())
    last = {own, own->state, TileMap::getMapId(), port::get().host.fixedTime(), breaksMotion(*own)};
}

void BeginPaint(bool isGameShown) {
  ClientFps::CountRender();
  static int paintedTab = -1, paintedTick = -1;
  const int tab = std::exchange(paintedTab, ClientManager::getCurrentTab());
  const int tick = std::exchange(paintedTick, GameCanvas::gameTick);
  FirstPaintOfTick = tab != paintedTab || tick != paintedTick;

  const bool isSmooth = isGameShown && last.isStillShown();
  IsStill = !std::exchange(HasInput, false) && !FirstPaintOfTick && isSmooth && !isMoving;
  if (FirstPaintOfTick) isMoving = false;
  const double passed = (port::get().host.gameTime() - last.time) / Clock::tickSeconds;
  if (isSmooth && !last.breaksMotion) progress = float(std::clamp(passed, 0.0, 1.0));
  const EntityScope at(&GameScr::getCamera());
  camera = {at.x, at.y, at.restX, at.restY};
  mGraphics::motion = shiftOf;
}

void EndPaint() {
  IsStill = false;
  FirstPaintOfTick = true;
  progress = 1;
  mGraphics::motion = nullptr;
}

float Between(int from, int to) { return float(from) + float(to - from) * progress; }

EntityScope::EntityScope(float exactX, float exactY)
    : x(nearest(exactX)),
      y(nearest(exactY)),
      restX(exactX - float(x)),
      restY(exactY - float(y)),
      outer_(std::exchange(innermost, this)) {}

EntityScope::EntityScope(Moving* owner) : EntityScope(exact(*owner, owner->x), exact(*owner, owner->y)) {
  owner->setLastPainted(x, y);
}

EntityScope::~EntityScope() { innermost = outer_; }
}  // namespace ClientRender
