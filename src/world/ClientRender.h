#pragma once
// Draws moving objects at positions between two ticks, so that they move smoothly. Main thread. What moves derives from
// Moving, and paints at paintedX(), paintedY() inside a scope:
//   const auto scope = ClientRender::Scope(this);
#include "world/Moving.h"

namespace ClientRender {
void CaptureFrame();                // call after every tick
void BeginPaint(bool isGameShown);  // isGameShown: false for all other screens, including those over the game
void EndPaint();                    // call it also if painting has failed

// True in the first paint after a tick, and outside paints. Animations that advance while they are painted check it, so
// that they don't run faster when there are several frames in a tick.
inline bool FirstPaintOfTick = true;

// True if only the weather can differ from the last paint: no tick and no input since then, and nothing is moving.
inline bool IsStill = false;
inline bool HasInput = false;  // there was input since the last paint

// Everything that is painted while a scope is open is moved by the fraction of a pixel that rounding has removed from
// the position of its owner.
class [[nodiscard]] EntityScope {
 public:
  explicit EntityScope(Moving* owner);
  EntityScope(float x, float y);
  ~EntityScope();
  EntityScope(const EntityScope&) = delete;
  EntityScope& operator=(const EntityScope&) = delete;

  const int x, y;  // the rounded position
  const float restX, restY;

 private:
  const EntityScope* outer_;
};
using Scope = EntityScope;

// The value between those of the last two ticks that belongs to the current paint; outside of painting, `to`.
float Between(int from, int to);
}  // namespace ClientRender
