#pragma once
// How a character looks right now: what the files that update and paint characters share. See char_costume.cpp for
// costumes, char_mount.cpp for mounts, char_look.cpp for the pictures of body parts and riders.
#include "world/Char.h"
#include "world/DataSkillEff.h"

// Motion, as far as looks go.
inline bool isStanding(const Char& c) { return c.state == Char::STATE_STAND || c.state == Char::STATE_IDLE; }
inline bool isRunning(const Char& c) { return c.state == Char::STATE_RUN || c.state == Char::STATE_WATER_RUN; }
inline bool isRiding(const Char& c) { return c.isRidingA || c.isRidingB || c.isRidingFramed; }

// The description of a costume slot; null while there is none or it has not arrived.
Ref<DataSkillEff> costumeData(const Char& c, Char::CostumeSlot slot);

// Costumes, once an update.
void stepCostumes(Char& c);
void updateMountEffectPart(Char& c);
int mountEffectFrame(Char& c);
