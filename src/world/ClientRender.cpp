#include "world/ClientRender.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <utility>

#include "map/TileMap.h"
#include "platform/ClientFps.h"
#include "platform/mGraphics.h"
#include "port/clock.h"
#include "port/port.h"
#include "tabs/ClientManager.h"
#include "ui/GameCanvas.h"
#include "world/Arrow.h"
#include "world/Char.h"
#include "world/Domsang.h"
#include "world/Effect2.h"
#include "world/EggMonters.h"
#include "world/ItemMap.h"
#include "world/Mob.h"
#include "world/MobSoul.h"
#include "world/Npc.h"
#include "world/camera.h"
#include "world/surroundings.h"

namespace {
constexpr int jump = 96;  // in pixels; a longer move in one tick isn't smoothed

struct Point {
  int prevX = 0, prevY = 0, x = 0, y = 0;  // the positions at the last two ticks
  int scale = 1;
  int capture = 0;
  int paintedX = 0, paintedY = 0;
  bool isPainted = false;
  std::weak_ptr<const Object> object;  // keeps the address reserved, so that no new object gets it
};

// What the shown account's map looked like at the last tick.
struct Snapshot {
  std::unordered_map<const Object*, Point> points;
  int tab = -1, mapId = -1;
  Weak<Char> ownChar;
  int charState = 0;
  int prevCameraX = 0, prevCameraY = 0, cameraX = 0, cameraY = 0;
  int paintCameraX = 0, paintCameraY = 0;
  bool hasPaintCamera = false;
  double fixedTime = 0;
  int capture = 0;
  bool isCapturing = false;
  bool isMoving = false;  // the camera or anything except the weather has moved

  bool isOfNow() const { return tab == ClientManager::getCurrentTab() && mapId == TileMap::getMapId(); }
  const Point* find(const Object* object) const {
    const auto it = points.find(object);
    return it == points.end() ? nullptr : &it->second;
  }
} last;

// Values for the current paint.
bool active = false;
float alpha = 0;
float cameraRestX = 0, cameraRestY = 0;  // the fraction of a pixel that rounding removed from the camera's position
bool ownerHasPoint = false;              // the object that is being painted has a stored position
float ownerRestX = 0, ownerRestY = 0;
int paintedTab = -1, paintedTick = -1;

int nearest(float v) { return int(std::nearbyint(v)); }
float blended(int from, int to) { return float(from) + float(to - from) * alpha; }
bool isGone(int state) { return state == Char::STATE_DEAD || state == Char::STATE_REMOVED; }
bool isFar(int a, int b, int limit = jump) { return std::abs(a - b) > limit; }

// True if things can move smoothly from the last tick to this one. False at a change of account, map or character,
// and if the character has died, revived or moved very far.
bool continues(const Ref<Char>& own) {
  if (!last.isOfNow() || last.ownChar.get() != own || Char::isMapChangeRequested()) return false;
  if (own->state != last.charState && (isGone(own->state) || isGone(last.charState))) return false;
  const Point* p = last.find(&*own);
  return !p || (!isFar(own->getX(), p->x) && !isFar(own->getY(), p->y));
}

void trackAll(const Ref<Char>& own) {
  using namespace ClientRender;
  TrackChar(*own);
  TrackList(GameScr::getCharsInMap());
  TrackList(GameScr::getNpcs());
  TrackList(GameScr::getMobs());
  TrackList(GameScr::getItemMaps());
  TrackList(GameScr::getMobSouls());
  TrackList(Mob::getEggList());
  for (auto* effects : {&Effect2::getWorldEffects(), &Effect2::getHudEffects()}) TrackList(*effects);
}

// True while drawing things that move with the camera; false for those with a fixed place on the screen.
bool isWorld(int translateX, int translateY) {
  return translateY == -last.paintCameraY && translateX == -last.paintCameraX;
}

// The fraction of a pixel that mGraphics adds to the next drawing.
mGraphics::Shift shiftOf(int translateX, int translateY) {
  if (!ownerHasPoint && !isWorld(translateX, translateY)) return {0, 0};
  return {ownerRestX - cameraRestX, ownerRestY - cameraRestY};
}
}  // namespace

namespace ClientRender {
void CaptureFrame(bool isGameShown) {
  ClientFps::CountLogic();
  const auto own = Char::peekOwnChar();
  if (!own || !isGameShown) return;
  const bool isFresh = !continues(own);
  if (isFresh) {
    last.points.clear();
    last.hasPaintCamera = false;
  }
  last.capture++;
  struct Capturing {
    Capturing() { last.isCapturing = true; }
    ~Capturing() { last.isCapturing = false; }
  };
  {
    Capturing capturing;
    TrackList(Effect2::getWeatherEffects());
    last.isMoving = false;
    trackAll(own);
  }
  std::erase_if(last.points, [](auto& p) { return p.second.capture != last.capture; });

  const int x = GameScr::getCameraX(), y = GameScr::getCameraY();
  last.prevCameraX = isFresh ? x : last.cameraX;
  last.prevCameraY = isFresh ? y : last.cameraY;
  last.cameraX = x;
  last.cameraY = y;
  last.isMoving |= x != last.prevCameraX || y != last.prevCameraY;
  last.tab = ClientManager::getCurrentTab();
  last.mapId = TileMap::getMapId();
  last.ownChar = own;
  last.charState = own->state;
  last.fixedTime = port::get().host.fixedTime();
}

bool Track(const Object* object, int x, int y, bool forceSnap, int snapDistance, int scale) {
  if (!object || !last.isCapturing) return false;
  auto [it, isNew] = last.points.try_emplace(object);
  Point& p = it->second;
  if (p.capture == last.capture) return false;
  if (isNew) p.object = object->weak_from_this();
  if (isNew || forceSnap || isFar(x, p.x, snapDistance) || isFar(y, p.y, snapDistance)) {
    p.x = x;
    p.y = y;
  }
  p.prevX = p.x;
  p.prevY = p.y;
  p.x = x;
  p.y = y;
  last.isMoving |= x != p.prevX || y != p.prevY;
  p.scale = std::max(scale, 1);
  p.capture = last.capture;
  return true;
}

void TrackChar(Char& c) {
  if (!Track(&c, c.getX(), c.getY(), isGone(c.state))) return;
  if (c.pet) TrackObject(*c.pet);
  if (c.beast) TrackObject(*c.beast);
  if (c.arrow) Track(&*c.arrow, c.arrow->getX(), c.arrow->getY());
  TrackList(c.sparkles);
}

void TrackObject(Object& object) {
  const auto place = [&](auto* o) { Track(o, o->getX(), o->getY()); };
  if (auto* c = dynamic_cast<Char*>(&object)) TrackChar(*c);
  else if (auto* mob = dynamic_cast<Mob*>(&object)) place(mob);
  else if (auto* item = dynamic_cast<ItemMap*>(&object)) place(item);
  else if (auto* soul = dynamic_cast<MobSoul*>(&object)) soul->trackRender();
  else if (auto* egg = dynamic_cast<EggMonters*>(&object)) place(egg);
  else if (auto* spot = dynamic_cast<Domsang*>(&object)) place(spot);
  else if (auto* effect = dynamic_cast<Effect2*>(&object)) effect->trackRender();
}

void BeginPaint(bool isGameShown) {
  ClientFps::CountRender();
  active = last.isOfNow() && isGameShown && !Char::isMapChangeRequested();
  mGraphics::motion = active ? shiftOf : nullptr;
  if (active) {
    const double passed = (port::get().host.gameTime() - last.fixedTime) / Clock::tickSeconds;
    alpha = float(std::clamp(passed, 0.0, 1.0));
    const float x = blended(last.prevCameraX, last.cameraX), y = blended(last.prevCameraY, last.cameraY);
    last.paintCameraX = nearest(x);
    last.paintCameraY = nearest(y);
    last.hasPaintCamera = true;
    cameraRestX = x - float(last.paintCameraX);
    cameraRestY = y - float(last.paintCameraY);
  }
  const int tab = ClientManager::getCurrentTab();
  FirstPaintOfTick = tab != paintedTab || GameCanvas::gameTick != paintedTick;
  IsStill = !std::exchange(HasInput, false) && !FirstPaintOfTick && active && !last.isMoving;
  paintedTab = tab;
  paintedTick = GameCanvas::gameTick;
}

void EndPaint() {
  active = ownerHasPoint = IsStill = false;
  mGraphics::motion = nullptr;
  ownerRestX = ownerRestY = 0;
  FirstPaintOfTick = true;
}

int X(const Object* object, int logicalX) {
  const Point* p = active ? last.find(object) : nullptr;
  return p ? nearest(blended(p->prevX, p->x)) : logicalX;
}
int Y(const Object* object, int logicalY) {
  const Point* p = active ? last.find(object) : nullptr;
  return p ? nearest(blended(p->prevY, p->y)) : logicalY;
}

int XScaled(const Object* object, int value, int scale) {
  if (scale == 0) return 0;
  const Point* p = active ? last.find(object) : nullptr;
  return p ? nearest(blended(p->prevX, p->x) / float(scale)) : value / scale;
}
int YScaled(const Object* object, int value, int scale) {
  if (scale == 0) return 0;
  const Point* p = active ? last.find(object) : nullptr;
  return p ? nearest(blended(p->prevY, p->y) / float(scale)) : value / scale;
}

int LerpCameraX(int logicalCameraX) { return active ? last.paintCameraX : logicalCameraX; }
int LerpCameraY(int logicalCameraY) { return active ? last.paintCameraY : logicalCameraY; }

EntityScope::EntityScope(const Object* owner) : hadPoint_(ownerHasPoint), x_(ownerRestX), y_(ownerRestY) {
  const auto it = active ? last.points.find(owner) : last.points.end();
  ownerHasPoint = it != last.points.end();
  ownerRestX = ownerRestY = 0;
  if (!ownerHasPoint) return;
  Point& p = it->second;
  const float x = blended(p.prevX, p.x) / float(p.scale), y = blended(p.prevY, p.y) / float(p.scale);
  p.paintedX = nearest(x);
  p.paintedY = nearest(y);
  p.isPainted = true;
  ownerRestX = x - float(p.paintedX);
  ownerRestY = y - float(p.paintedY);
}

EntityScope::~EntityScope() {
  ownerHasPoint = hadPoint_;
  ownerRestX = x_;
  ownerRestY = y_;
}

int CameraX(int value) { return last.hasPaintCamera && last.isOfNow() ? last.paintCameraX : value; }
int CameraY(int value) { return last.hasPaintCamera && last.isOfNow() ? last.paintCameraY : value; }

int PaintedX(const Object* object, int value) {
  const Point* p = last.hasPaintCamera && last.isOfNow() ? last.find(object) : nullptr;
  return p && p->isPainted ? p->paintedX : value;
}
int PaintedY(const Object* object, int value) {
  const Point* p = last.hasPaintCamera && last.isOfNow() ? last.find(object) : nullptr;
  return p && p->isPainted ? p->paintedY : value;
}
}  // namespace ClientRender
