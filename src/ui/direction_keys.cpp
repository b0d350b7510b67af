/*
 * Takes and reads the key flags of GameCanvas, pairing each arrow with its letter. A take clears
 * the flag that it returns, so the first caller gets the press.
 */
#include "ui/direction_keys.h"

#include <utility>

#include "ui/GameCanvas.h"
#include "ui/Key.h"

namespace {
// Adds instead of using ||, which would skip the second take and leave that key pressed for the
// next caller.
bool takeEither(int arrow, int letter) { return int(keys::take(arrow)) + int(keys::take(letter)) > 0; }
}  // namespace

namespace keys {
bool take(int key) { return std::exchange(GameCanvas::pressedKeys()[key], false); }
bool takeUp() { return takeEither(Key::UP, Key::W); }
bool takeDown() { return takeEither(Key::DOWN, Key::S); }
bool takeLeft() { return takeEither(Key::LEFT, Key::A); }
bool takeRight() { return takeEither(Key::RIGHT, Key::D); }
bool takeFire() { return take(Key::FIRE); }

// Also true for an Enter that keyPressed() ignored as too early, because the down flag is set
// before that check.
bool isHeld(int key) { return GameCanvas::heldKeys()[key] || GameCanvas::isKeyDown(key); }
bool isUpHeld() { return isHeld(Key::UP) || isHeld(Key::W); }
bool isDownHeld() { return isHeld(Key::DOWN) || isHeld(Key::S); }
bool isLeftHeld() { return isHeld(Key::LEFT) || isHeld(Key::A); }
bool isRightHeld() { return isHeld(Key::RIGHT) || isHeld(Key::D); }
}  // namespace keys
