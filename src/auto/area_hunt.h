#pragma once
// The area hunt: the server lets the character of the current account hunt around a place. During an automatic attack,
// the character then jumps to a monster in range and attacks it. getIsAreaHunt() in world/characters/own_action.h tells
// if it is on.
namespace GameScr {
void scanHuntTargets();  // during an area hunt, jumps to a monster in range if the character has no target
}  // namespace GameScr
