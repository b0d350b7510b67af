#pragma once
namespace GameScr {
// Handles taps on the world, for the shown account. The first tap on a player, monster, NPC or item puts it into focus.
// A second tap attacks it, talks to it or picks it up.
void touchWorld();
}  // namespace GameScr
