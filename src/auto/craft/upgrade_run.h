#pragma once
// What the automatic upgrade of the running TAB is doing. AutoEquipmentUpgrade.cpp leads the character there and back,
// upgrade_attempt.cpp does the work at the smith's. Times are milliseconds.
#include <string>

#include "auto/Tries.h"
#include "auto/craft/smith.h"
#include "auto/craft/upgrade_plan.h"
#include "world/kinds.h"

class myReader;

namespace upgrade {
using namespace smith;
inline constexpr int stepMs = 700;

enum class Phase {
  Idle,
  Travel,   // to the smith
  Prepare,  // the next attempt
  TakeOff,  // what is worn has to lie in the bag
  Staged,   // everything lies in the panel
  Result,   // asked for
  Restore,  // no more attempts with this one: it is put on again, and the next one chosen
  PutOn,
  Return,  // not before it is sure what is worn
  Parked   // the player may see to it
};

struct Run {
  Phase phase = Phase::Idle;
  Ref<Item> target;
  int charId = 0, bodySlot = -1;  // -1: the target comes from the bag
  int bagIndex = -1;
  Materials materials;
  bool isCareful = false;
  std::int64_t nextAt = 0, deadline = 0, missingUntil = 0;  // 0: none

  int shopping = -1;  // for that insurance, an item template
  int wantedCount = 0;
  Tries trips;              // rests when the server has failed it, until the player changes something
  bool mustFinish = false;  // no further attempt in this run
  Tries putOn{3};           // again, what hasn't been answered
  std::string reason;
};
Run& run();
void enter(Run& s, Phase phase, int ms);        // it has so long
void leave(Run& s, const std::string& reason);  // for want of something: it comes again as soon as that is there
void stop(Run& s, const std::string& reason);   // the server has failed it

bool isShown(const Run& s);  // the target lies in the panel
Ref<Item> wornAt(int slot);
bool isWorn(const Run& s);
int freeSlots(const Run& s);

// ---- At the smith's
void prepare(Run& s);                // buys what is missing, pays attention to the money, stages the next attempt
bool awaitGoods(Run& s);             // true: what it buys, or the shop, is still to come
std::string obstacle(const Run& s);  // what has to be there for the next attempt; empty: all is
void waitForTakeOff(Run& s);
void send(Run& s);
}  // namespace upgrade
