#pragma once
// The state of the current account's automatic upgrade. AutoEquipmentUpgrade.cpp takes the character to the smith and
// back, upgrade_attempt.cpp does the work there. Times are milliseconds.
#include <string>

#include "auto/Tries.h"
#include "auto/craft/smith.h"
#include "auto/craft/upgrade_plan.h"
#include "world/kinds.h"

class myReader;

namespace upgrade {
using namespace smith;
inline constexpr int stepMs = 700;

struct Run;
struct Answer {  // of the server
  bool (*hasCome)(const Run&);
  const char* whenLate;  // the player reads
};
extern const Answer result;
inline constexpr auto late = "quá thời gian chờ; không gửi lặp thao tác. Kiểm tra thông báo server.";

struct Run {
  Ref<Item> target;               // null: nothing is under way
  int charId = 0, bodySlot = -1;  // -1: the target comes from the bag
  int bagIndex = -1;
  Materials materials;  // of the attempt that lies in the panel
  bool isCareful = false;
  const Answer* awaited = nullptr;  // nothing else is done until it has come
  std::int64_t nextAt = 0, deadline = 0, missingUntil = 0;
  Tries trips;  // rests when the server has failed it, until the player changes something
  Tries putOn{4};
  bool mustFinish = false;  // no further attempt in this run
  std::string reason;
};
Run& run();
void await(Run& s, const Answer& answer);
void leave(Run& s, const std::string& reason);  // for want of something: it comes again as soon as that is there
void stop(Run& s, const std::string& reason);   // the server has failed it

bool isShown(const Run& s);  // the target is in the panel
Ref<Item> wornAt(int slot);
bool isWorn(const Run& s);

// ---- At the smith's
std::string obstacle(const Run& s);  // what has to be there for the next attempt; empty: all is
bool needsInsurance(const Run& s);   // first
void buyInsurance(Run& s);
void takeOff(Run& s);
void stage(Run& s);
bool isStaged(const Run& s);  // everything lies in the panel
void send(Run& s);
}  // namespace upgrade
