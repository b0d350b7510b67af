#pragma once
// The area hunt: the server lets the character of the current account hunt around a place. During an automatic attack,
// the character then jumps to a monster in range and attacks it.
namespace GameScr {
bool getIsAreaHunt();
void scanHuntTargets();  // jumps to a monster in range if the character has no target
}  // namespace GameScr
