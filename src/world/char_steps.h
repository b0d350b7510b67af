#pragma once
// The steps of a character's tick, in the order in which Char::update takes them.
#include "world/Char.h"

// char_mount.cpp
void followOwner(Char& c);  // the pet and the beast
void stepMount(Char& c);    // its value and its sparkles
void beforeMotion(Char& c);
void mountAtRest(Char& c);  // getting on and off: standing, running, jumping
void mountRunning(Char& c);
void mountJumping(Char& c);
void showMountClassEffect(const Char& c);
void updateMountFrame(Char& c);

// char_upkeep.cpp: the own character drinks, eats, buffs itself and spends its points
void lookAfterOneself(Char& c);

// char_sync.cpp: the own character's place
bool enterExit(bool hidesNotice);  // true: the server was asked for the next map
void walkToTarget(Char& c);
void syncAtRest(Char& c);

// char_motion.cpp
bool followQueue(Char& c);  // another player's points; false: it was put at the last one, nothing more this tick
void updateMotion(Char& c);
void checkFloor(Char& c);  // of another player
