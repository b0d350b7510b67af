#pragma once
// The keys that move through menus, rows and fields: arrows, and the directions of the game. Each take... is true once
// for a key that went down.
namespace keys {
bool take(int key);  // any other of app/Key.h
bool takeUp();
bool takeDown();
bool takeLeft();
bool takeRight();
bool takeFire();

bool isHeld(int key);  // also after a blow or a door has cleared its flag
bool isUpHeld();
bool isDownHeld();
bool isLeftHeld();
bool isRightHeld();
}  // namespace keys
