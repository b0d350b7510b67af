#pragma once
// Where the running TAB's character belongs while it fights by itself. Every hunt has one home, a map and a zone. Only
// the player sets it, or the call of the group's leader; in search of monsters the hunt itself goes on to another zone.
// A character that is elsewhere goes home, and fights where it can when no way leads there. So an errand, a death, a
// lost link or a shut door has nothing to put right.
#include <optional>

#include "base/ref.h"

class Hunt;

struct Place {
  int map = -1, zone = -1;  // zone -1: any
  bool operator==(const Place&) const = default;
  bool isHere() const;
  static Place here();
};

std::optional<Place> home();         // nothing: it may stay anywhere, or is at a task that knows its way
bool goHome(const Ref<Hunt>& hunt);  // one step. True: it is there, or has to fight where it is
Place placeToHunt();                 // for a new hunt: here; in a village the home of the last one
void leaveHome();                    // for an errand, or dead

// ---- What the player does with the character
void settleHere();            // has sent or led it here: the hunt goes on here, from a village at home
void settleOn(int map);       // sends it there
void settleInZone(int zone);  // of this map: sends it there
void arriveByHand();          // has walked it to another map: a group's leader takes the hunt along
void tellOfTrainingMap();     // is told why it doesn't stay here

bool isAtTasks();               // or on another errand of the player's, and hunts afterwards
bool isHuntingGround(int map);  // no village, no school
