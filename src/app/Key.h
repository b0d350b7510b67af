#pragma once
// The virtual keys: indexes of GameCanvas::pressedKeys() and its neighbours. The digits are 0 to 9. W, A, S and D walk,
// Q and E jump to a side; Enter and the middle command are FIRE.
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
