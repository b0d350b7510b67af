#pragma once
// Keeps the automatic play of the running TAB going through death and through getting stuck.
namespace AutoRecovery {
// The character has just been revived: the map may still be that of its death, and the village a moment later.
bool IsWakingUp();

// The character is about to die on purpose: no gold is spent on that if it can walk back.
void NoteSuicide();
}  // namespace AutoRecovery
