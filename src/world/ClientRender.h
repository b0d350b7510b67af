#pragma once
// Draws moving objects at positions between two ticks, so that they move smoothly. Main thread. Moving objects derive
// from Moving, and paint themselves at paintedX(), paintedY() inside a scope:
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

// Rounding removes a fraction of a pixel from the position of a moving object. While a scope exists, everything is
// painted with this fraction added.
class [[nodiscard]] EntityScope {
 public:
  explicit EntityScope(Moving* owner);
  EntityScope(float x, float y);
  ~EntityScope();
  EntityScope(const EntityScope&) = delete;
  EntityScope& operator=(const EntityScope&) = delete;

  const int x, y;            // the rounded position
  const float restX, restY;  // the fraction

 private:
  const EntityScope* outer_;
};
using Scope = EntityScope;

// Returns a value between `from` and `to`, the values at the last two ticks: the more time has passed since the last
// tick, the nearer to `to`. Outside of painting, returns `to`.
float Between(int from, int to);
}  // namespace ClientRender
