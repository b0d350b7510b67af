#pragma once
// The keys of the game, as indexes of GameCanvas::pressedKeys() and heldKeys(). The digits are 0 to 9. A and D walk, W
// jumps, Q and E jump sideways; S is only for lists and the world map. Enter is FIRE, which also runs the middle
// command.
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
