#pragma once
// Where the running TAB's hunt belongs. Only its player moves it: by beginning, by an order, by a training map, or as
// the leader of a group. Errands and deaths end there.
#include <optional>

struct Place {
  int map = -1, zone = -1;  // zone -1: any
  bool operator==(const Place&) const = default;
  bool isHere() const;
  static Place here();
};

Place leaveHunt();          // for an errand, or dead: where to come back to
void settleHere();          // its player has sent it: the hunt goes on here, or at home after his errand in a village
void settleThere(int map);  // he has sent it, and death or a lost link has stopped it on the way
bool isAtTasks();           // or on another errand of its player's: it knows its way, and hunts afterwards
std::optional<Place> groundLeft();  // for an errand, or dead, in a village: its player calls it back there
bool isHuntingGround(int map);      // no village, no school
inline constexpr const char* onlyDummies = "ở đây chỉ có bù nhìn";

// Its player has asked for that zone: there it hunts on.
void awaitZone(int zone);
