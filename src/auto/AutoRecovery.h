#pragma once
// While automatic play is on, revives the current account's character after a death, lets it rest after many deaths in
// a row, and frees it when it is stuck on a journey.
namespace AutoRecovery {
// True for up to three seconds after a revival, while the character is still on the map where it died. The server may
// be about to move it to the village.
bool IsWakingUp();

// Call it before the character dies on purpose. No gold is paid for reviving it then, if it can walk back.
void NoteSuicide();
}  // namespace AutoRecovery
