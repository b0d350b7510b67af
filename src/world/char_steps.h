#pragma once
// The steps of a character's tick, by source file. Char::update() calls them, some of them in updateMotion().
#include "world/Char.h"

// char_mount.cpp
void followOwner(Char& c);  // moves the pet and the beast
void stepMount(Char& c);    // reads the speed of the mount and updates its sparkles
void updateMountTrail(Char& c);
void mountAtRest(Char& c);  // mounts or dismounts at rest; the next two do so while it runs or jumps
void mountRunning(Char& c);
void mountJumping(Char& c);
void showMountClassEffect(const Char& c);
void updateMountFrame(Char& c);

// char_sync.cpp: the position of the player's character
bool requestMapChangeAtExit(bool hidesNotice);  // true: it is at an exit, and the next map was requested
void walkToTarget(Char& c);
void syncAtRest(Char& c);

// char_motion.cpp
void updateMotion(Char& c);
void dustOnBothSides(const Char& c);

// char_remote.cpp: other players
bool followQueue(Char& c);  // moves it along moveQueue; false: it was put at the last point, so skip the rest
void checkFloor(Char& c);   // if it hangs in the air, puts it on the ground
