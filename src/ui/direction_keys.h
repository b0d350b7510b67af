#pragma once
// Asks for pressed and held keys, above all for those that move through lists, tabs and fields: the arrows and W, A, S,
// D. The take functions return true once for each press of a key, and in lists and forms also for each repeat while
// the key is held, except for Enter and the soft keys.
namespace keys {
bool take(int key);  // key: any of ui/Key.h
bool takeUp();
bool takeDown();
bool takeLeft();
bool takeRight();
bool takeFire();

bool isHeld(int key);  // true until the key is released, even after clearKeyHold()
bool isUpHeld();
bool isDownHeld();
bool isLeftHeld();
bool isRightHeld();
}  // namespace keys
