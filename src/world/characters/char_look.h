#pragma once
// The current look of a character, for the files that update and paint characters. char_costume.cpp has the costumes,
// char_mount.cpp the mounts, char_look.cpp the pictures of body parts and riders, char_paint.cpp the HP bar, marks and
// effects above the head.
#include "world/characters/Char.h"
#include "world/characters/Part.h"
#include "world/effects/DataSkillEff.h"
#include "world/items/Item.h"

inline bool isStanding(const Char& c) { return c.state == Char::STATE_STAND || c.state == Char::STATE_IDLE; }
inline bool isRunning(const Char& c) { return c.state == Char::STATE_RUN || c.state == Char::STATE_WATER_RUN; }
inline bool isRiding(const Char& c) { return c.isRidingA || c.isRidingB || c.isRidingFramed; }

// The animation of a costume slot; null if the slot is empty or the description hasn't arrived.
Ref<DataSkillEff> costumeData(const Char& c, Char::CostumeSlot slot);

// The mount is the item in the last mount slot. These four item templates, of kind A and B, have their own drawing
// code. All others are drawn from frames that the server sends, or as a costume.
constexpr int mountA1 = 443, mountA2 = 523, mountB1 = 485, mountB2 = 524;
Ref<Item> mountItem(const Char& c);
int mountTemplate(const Char& c);  // -1: none
int mountLevel(const Char& c);
void dropMountCostume(Char& c);  // removes the costume of a mount that is gone or now has frames

// Update costumes, ornaments and riders; called once a tick.
void stepCostumes(Char& c);
void updateMountEffectPart(Char& c);
int mountEffectFrame(Char& c);  // the current frame of the mount's costume; updates nothing
void stepOrnaments(Char& c);
void stepRider(Char& c);  // for a mount of kind A: its frame, and how high the rider sits

// The body parts to draw. A default head replaces one that isn't loaded yet.
struct BodyParts {
  Ref<Part> head, leg, body, weapon;
};
BodyParts bodyPartsOf(Char& c);
Ref<DataSkillEff> shownCostume(const Char& c, Char::CostumeSlot slot);  // null also if the player's settings hide it
int costumeFrame(const Char& c, Char::CostumeSlot slot);

// The head or body of a rider: an icon and its offset.
struct RiderPart {
  int icon = -1;
  int dx = 0, dy = 0;
};
RiderPart riderHead(const Char& c);
RiderPart riderBody(const Char& c);
int riderLegHeight(const Char& c);  // height of the rider's legs, which lifts the body above the saddle

const std::array<int, 4>* wingFrames(const Char& c);  // null: none
int footAura(const Char& c);                          // the first of five icons; -1: none

void paintHpBar(mGraphics& g, Char& c);      // also keeps names off the bar, unless the character is moving
void paintAboveName(mGraphics& g, Char& c);  // fight marks, titles and other effects; call after painting all names

// In pixels.
int riderBob(const Char& c);     // how far a rider's body moves up and down: 0 or 1
int effectLift(Char& c);         // how much higher effects and auras are than on foot
int riderShiftX(const Char& c);  // offsets of a rider's costumes
int riderLiftY(const Char& c);
