#pragma once
// The area hunt: the server lets the character of the current account hunt around a place. While automatic attack is
// on, the character jumps to the next monster in range and attacks it.
namespace GameScr {
bool getIsAreaHunt();
void scanHuntTargets();  // jumps to the next monster if the character has no target
}  // namespace GameScr
