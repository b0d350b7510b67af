#include "ui/direction_keys.h"

#include <utility>

#include "app/GameCanvas.h"
#include "app/Key.h"

namespace {
bool takeEither(int arrow, int letter) { return int(keys::take(arrow)) + int(keys::take(letter)) > 0; }
}  // namespace

namespace keys {
bool take(int key) { return std::exchange(GameCanvas::pressedKeys()[key], false); }
bool takeUp() { return takeEither(24, Key::W); }
bool takeDown() { return takeEither(25, Key::S); }
bool takeLeft() { return takeEither(23, Key::A); }
bool takeRight() { return takeEither(22, Key::D); }
bool takeFire() { return take(Key::FIRE); }

bool isHeld(int key) { return GameCanvas::heldKeys()[key] || GameCanvas::isKeyDown(key); }
bool isUpHeld() { return isHeld(24) || isHeld(Key::W); }
bool isDownHeld() { return isHeld(25) || isHeld(Key::S); }
bool isLeftHeld() { return isHeld(23) || isHeld(Key::A); }
bool isRightHeld() { return isHeld(22) || isHeld(Key::D); }
}  // namespace keys
