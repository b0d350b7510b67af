#pragma once
// Brings the running TAB's character back to the map and zone where it died, so that its mode goes on there.
namespace AutoEntryReturn {
bool IsReturning();  // from its death until it is there
void Disarm();       // somebody else takes it back
void NoteDeath();    // once a death while the automatic play runs
}  // namespace AutoEntryReturn
