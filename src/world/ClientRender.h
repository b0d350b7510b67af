#pragma once
// Smooth motion between two fixed ticks. World objects return X(this, x) from their position getters and paint inside a
// scope of their own:  auto scope = ClientRender::Scope(this);  Outside a paint of the game screen every value comes
// back unchanged. Main thread.
#include "base/MyVector.h"
#include "base/ref.h"

class Char;

namespace ClientRender {
void CaptureFrame();  // after every fixed tick
void BeginPaint();
void EndPaint();  // also when the paint failed

// True only in the first paint after a tick (and outside paints): animations that painting advances step then.
inline bool FirstPaintOfTick = true;

// Nothing but the weather looks different from the last paint: no tick and no input has come since, and nothing glides.
inline bool IsStill = false;
inline bool HasInput = false;  // since the last paint

// While a capture runs: false when there is none or the object was tracked already. A jump beyond snapDistance shows at
// once. scale: units of x and y in a logical pixel.
bool Track(const Object* object, int x, int y, bool forceSnap = false, int snapDistance = 96, int scale = 1);
void TrackChar(Char& c);
void TrackObject(Object& object);  // by its kind: characters, monsters, items, effects
template <class T>
void TrackList(const MyVector<T>& list) {
  for (auto& o : list)
    if (o) TrackObject(*o);
}

// Where to draw now.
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

// Where it was drawn last, for what the player taps; the given value when it wasn't.
int CameraX(int value);
int CameraY(int value);
int PaintedX(const Object* object, int value);
int PaintedY(const Object* object, int value);
}  // namespace ClientRender
