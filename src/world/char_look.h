#pragma once
// How a character looks right now: what the files that update and paint characters share. See char_costume.cpp for
// costumes, char_mount.cpp for mounts, char_look.cpp for the pictures of body parts and riders.
#include "world/Char.h"
#include "world/DataSkillEff.h"
#include "world/Item.h"
#include "world/Part.h"

// Motion, as far as looks go.
inline bool isStanding(const Char& c) { return c.state == Char::STATE_STAND || c.state == Char::STATE_IDLE; }
inline bool isRunning(const Char& c) { return c.state == Char::STATE_RUN || c.state == Char::STATE_WATER_RUN; }
inline bool isRiding(const Char& c) { return c.isRidingA || c.isRidingB || c.isRidingFramed; }

// The description of a costume slot; null while there is none or it has not arrived.
Ref<DataSkillEff> costumeData(const Char& c, Char::CostumeSlot slot);

// The mount: the item in the last mount slot. Kinds A and B are drawn by rules of their own, others from frames.
constexpr int mountA1 = 443, mountA2 = 523, mountB1 = 485, mountB2 = 524;
Ref<Item> mountItem(const Char& c);
int mountTemplate(const Char& c);  // -1: none
int mountLevel(const Char& c);
void dropMountCostume(Char& c);  // when the mount that brought it is gone

// Costumes, once an update.
void stepCostumes(Char& c);
void updateMountEffectPart(Char& c);
int mountEffectFrame(Char& c);
void stepOrnaments(Char& c);
void stepRider(Char& c);  // of kind A: its phase and lift

// Body parts, ready to be drawn; the head is never empty once there is game data.
struct BodyParts {
  Ref<Part> head, leg, body, weapon;
};
BodyParts bodyPartsOf(Char& c);
Ref<DataSkillEff> shownCostume(const Char& c, Char::CostumeSlot slot);  // null also when the player hides it
int costumeFrame(const Char& c, Char::CostumeSlot slot);

// A rider's head and body: an icon and its shift from the saddle.
struct RiderPart {
  int icon = -1;
  int dx = 0, dy = 0;
};
RiderPart riderHead(const Char& c);
RiderPart riderBody(const Char& c);
int riderLegHeight(const Char& c);

const std::array<int, 4>* wingFrames(const Char& c);  // null: none
int footAura(const Char& c);                          // the first of five icons; -1: none

void paintHpBar(mGraphics& g, Char& c);      // and keeps names off it
void paintAboveName(mGraphics& g, Char& c);  // the mark of who fights, and titles, once all names have their places

int standingBob(const Char& c);
int effectLift(Char& c);
int riderShiftX(const Char& c);
int riderLiftY(const Char& c);
