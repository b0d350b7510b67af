#pragma once
// Keeps the automatic play of the running TAB going through death and through getting stuck.
namespace AutoRecovery {
// Called when the own character dies while the automatic play runs, once a death. For those who bring it back to where
// it was.
inline void (*OnDeath)() = [] {};

// It has just been revived: where it stands may still be the place of its death, and the village a moment later.
bool IsWakingUp();
}  // namespace AutoRecovery
