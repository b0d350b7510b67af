#pragma once
// Keeps the automatic play of the running TAB going through death and through getting stuck.
namespace AutoRecovery {
// It has just been revived: where it stands may still be the place of its death, and the village a moment later.
bool IsWakingUp();

// It is about to die on purpose, and can walk back: no gold is spent on that.
void NoteSuicide();
}  // namespace AutoRecovery
