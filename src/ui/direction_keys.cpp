#include "ui/direction_keys.h"

#include <initializer_list>
#include <utility>

#include "app/GameCanvas.h"
#include "app/Key.h"

namespace {
bool take(std::initializer_list<int> some) {
  auto& pressed = GameCanvas::pressedKeys();
  bool isTaken = false;
  for (int key : some) isTaken |= std::exchange(pressed[key], false);
  return isTaken;
}
}  // namespace

namespace keys {
bool takeUp() { return take({24, Key::W}); }
bool takeDown() { return take({25, Key::S}); }
bool takeLeft() { return take({23, Key::A}); }
bool takeRight() { return take({22, Key::D}); }
bool takeFire() { return take({5}); }

bool isHeld(int key) { return GameCanvas::heldKeys()[key] || GameCanvas::isKeyDown(key); }
bool isUpHeld() { return isHeld(24) || isHeld(Key::W); }
bool isDownHeld() { return isHeld(25) || isHeld(Key::S); }
bool isLeftHeld() { return isHeld(23) || isHeld(Key::A); }
bool isRightHeld() { return isHeld(22) || isHeld(Key::D); }
}  // namespace keys
