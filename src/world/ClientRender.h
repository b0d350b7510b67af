#pragma once
// Draws moving objects at positions between two ticks, so that they move smoothly. Main thread. An object of the world
// returns X(this, x) from getX(), and paints inside a scope:
//   auto scope = ClientRender::Scope(this);
#include "base/MyVector.h"
#include "base/ref.h"

class Char;

namespace ClientRender {
// isGameShown: true for the game screen; false for all others, including those over the game.
void CaptureFrame(bool isGameShown);  // call after every tick: stores all positions
void BeginPaint(bool isGameShown);
void EndPaint();  // call it also if painting has failed

// True in the first paint after a tick, and outside paints. Animations that advance while they are painted check it, so
// that they don't run faster when there are several frames in a tick.
inline bool FirstPaintOfTick = true;

// True if only the weather can differ from the last paint: no tick and no input since then, and nothing is moving.
inline bool IsStill = false;
inline bool HasInput = false;  // there was input since the last paint

// Stores the position of an object; for use inside CaptureFrame(). False if it was already stored in this tick. A move
// farther than snapDistance in one tick is shown at once, not smoothly. scale: units of x and y per logical pixel.
bool Track(const Object* object, int x, int y, bool forceSnap = false, int snapDistance = 96, int scale = 1);
void TrackChar(Char& c);
void TrackObject(Object& object);  // any character, monster, item or effect
template <class T>
void TrackList(const MyVector<T>& list) {
  for (auto& o : list)
    if (o) TrackObject(*o);
}

// Positions for the current paint. The functions return the given value if the game screen isn't being painted, or if
// no position of the object was stored. XScaled() and YScaled() divide the result by scale.
int X(const Object* object, int logicalX);
int Y(const Object* object, int logicalY);
int XScaled(const Object* object, int value, int scale);
int YScaled(const Object* object, int value, int scale);
int LerpCameraX(int logicalCameraX);
int LerpCameraY(int logicalCameraY);

class [[nodiscard]] EntityScope {
 public:
  explicit EntityScope(const Object* owner);
  ~EntityScope();
  EntityScope(const EntityScope&) = delete;
  EntityScope& operator=(const EntityScope&) = delete;

 private:
  bool hadPoint_;
  float x_, y_;
};
inline EntityScope Scope(const Object* owner) { return EntityScope(owner); }

// Positions of the last paint, to find out what the player has tapped. The functions return the given value if the
// object wasn't painted.
int CameraX(int value);
int CameraY(int value);
int PaintedX(const Object* object, int value);
int PaintedY(const Object* object, int value);
}  // namespace ClientRender
