#pragma once
// The keys of the game, as indexes of GameCanvas::pressedKeys() and heldKeys(). The digits are 0 to 9. W, A, S and D
// walk, Q and E jump sideways. Enter is FIRE, which also runs the middle command.
namespace Key {
enum : int {
  FIRE = 10,
  LEFT_SOFT,
  RIGHT_SOFT,
  UP,
  DOWN,
  LEFT,
  RIGHT,
  Q,
  E,
  W,
  S,
  A,
  D,
  SPACE,
  TAB,
  NEXT_SKILL,
  MENU,
  count
};
}  // namespace Key
