#pragma once
// While automatic play is on, revives the current account's character after a death, lets it rest after many deaths in
// a row, and frees it when it is stuck on a journey. Also requests new monsters, in areas where they only
// appear on request, if Preferences::ChuyenMapHetBoss is on.
namespace AutoRecovery {
// True for up to three seconds after a revival, while the character is still on the map where it died. The server may
// be about to move it to the village.
bool IsWakingUp();

// Call it just before the character dies on purpose. Then no gold is paid to revive it if it can walk back.
void NoteSuicide();
}  // namespace AutoRecovery
