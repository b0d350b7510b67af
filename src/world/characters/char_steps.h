#pragma once
// The steps of a character's tick, by source file. Char::update() calls them, some of them in updateMotion().
#include "world/characters/Char.h"

// char_mount.cpp. The functions for standing, running and jumping let the character get on its mount or off it. If the
// player's settings hide mounts, it gets off.
void followOwner(Char& c);  // moves the pet and the beast
void stepMount(Char& c);    // reads the speed of the mount and updates its sparkles
void updateMountTrail(Char& c);
void mountAtRest(Char& c);  // after standing for seven seconds: gets on a mount of kind A, or off one of kind B
void mountRunning(Char& c);
void mountJumping(Char& c);
void showMountClassEffect(const Char& c);
void updateMountFrame(Char& c);

// char_cast.cpp
void updateSkillAnimation(Char& c);  // shows the next step of the running cast; the cast may hit now

// char_sync.cpp: the position of the player's character
bool requestMapChangeAtExit();  // true: the character is at an exit, and the next map was requested
void walkToTarget(Char& c);
void syncAtRest(Char& c);

// char_motion.cpp
void updateMotion(Char& c);
void dustOnBothSides(const Char& c);

// char_remote.cpp: other players. followQueue() moves a player along its moveQueue. False: the player was put at the
// last point, so skip the rest of its tick.
bool followQueue(Char& c);
void dropToGround(Char& c);  // puts a player that hangs in the air on the ground
