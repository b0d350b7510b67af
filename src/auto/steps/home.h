#pragma once
// The home of a hunt: the map and zone where the current account's character fights. The player sets it, or the leader
// of a group hunt. The hunt itself may change the zone, to find monsters.
// A character that is elsewhere goes home. If there is no way, it fights on a map that it can reach. So nothing has to
// be restored after a trip to the smith, a death, a lost connection or a closed door.
#include <optional>

#include "base/ref.h"

class Hunt;

struct Place {
  int map = -1, zone = -1;  // zone -1: any
  bool operator==(const Place&) const = default;
  bool isHere() const;
  static Place here();
};

std::optional<Place> home();         // empty: the character may stay anywhere, does tasks, or automatic play is off
bool goHome(const Ref<Hunt>& hunt);  // one step on the way; true: fight here (arrived, can't get there, or has no home)
Place homeForNewHunt();              // this map; in a village or school, the home of the running or paused hunt, if any
void onLeavingHome();                // call before a trip, for example to the smith, and after a death

// ---- Call these when the player moves the character or changes where it hunts. They don't change the home of a hunt
// that follows a leader, and never make a village or school a home.
void makeThisMapHome();      // the current map becomes the hunt's home
void setHomeMap(int map);    // the given map becomes the hunt's home
void setHomeZone(int zone);  // the chosen zone becomes the mode's zone, if the mode plays on this map
void onWalkedToMap();        // after a walk to another map: a leader's group hunt moves there

void explainTrainingMap();  // tells the player if the character will return to the training map

bool isDoingTasks();            // true: a mode runs that isn't a hunt
bool isHuntingGround(int map);  // neither a village nor a school
