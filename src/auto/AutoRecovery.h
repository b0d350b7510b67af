#pragma once
// While automatic play is on, revives the current account's character after a death, and frees it when it is stuck on a
// journey.
namespace AutoRecovery {
// True for a moment after a revival. The character may still be on the map where it died, and be moved to the village a
// moment later.
bool IsWakingUp();

// Call it before the character dies on purpose. No gold is paid for reviving it then, if it can walk back.
void NoteSuicide();
}  // namespace AutoRecovery
