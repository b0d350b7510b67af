#pragma once
// The keys that move through menus, rows and fields: arrows, and the directions of the game. Each take... is true once
// for a key that went down.
namespace keys {
bool takeUp();
bool takeDown();
bool takeLeft();
bool takeRight();
bool takeFire();

bool isUpHeld();
bool isDownHeld();
bool isLeftHeld();
bool isRightHeld();
}  // namespace keys
