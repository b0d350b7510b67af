#pragma once
// The state of the current account's automatic upgrade. AutoEquipmentUpgrade.cpp takes the character to the smith and
// back, upgrade_attempt.cpp does the work there. Times are milliseconds.
#include <string>

#include "auto/craft/smith.h"
#include "auto/craft/upgrade_plan.h"
#include "requests/RetryLimit.h"
#include "world/kinds.h"

class myReader;

namespace upgrade {
using namespace smith;
inline constexpr int stepMs = 700;

struct Run;
struct Answer {  // a reply of the server that the upgrade waits for
  bool (*hasCome)(const Run&);
  const char* whenLate;  // tells the player that the reply is late
};
extern const Answer result;
inline constexpr auto late = "quá thời gian chờ; không gửi lặp thao tác. Kiểm tra thông báo server.";

struct Run {
  Ref<Item> target;               // null: no upgrade is running
  int charId = 0, bodySlot = -1;  // -1: the target comes from the bag
  int bagIndex = -1;
  Materials materials;  // stones and insurance for the attempt in the panel
  bool isCareful = false;
  const Answer* awaited = nullptr;  // the reply to wait for before the next step; null: none
  std::int64_t nextAt = 0, deadline = 0, missingUntil = 0;
  RetryLimit trips;         // trips to the smith: none for ten minutes after a failure, or until a setting changes
  RetryLimit putOn{4};      // requests to put the item on again
  bool mustFinish = false;  // no further attempt in this run
  std::string reason;
};
Run& run();
void await(Run& s, const Answer& answer);
void leave(Run& s, const std::string& reason);  // something is missing; it starts again as soon as that is there
void stop(Run& s, const std::string& reason);   // the server hasn't done what was asked; rests before the next start

bool isShown(const Run& s);  // the target is in the panel
Ref<Item> wornAt(int slot);
bool isWorn(const Run& s);

// ---- At the smith's
std::string obstacle(const Run& s);  // what is missing for the next attempt, for the player; empty: nothing
bool needsInsurance(const Run& s);   // true: buy insurance before the attempt
void buyInsurance(Run& s);
void takeOff(Run& s);
void stage(Run& s);
bool isStaged(const Run& s);  // the item and its stones are in the panel
void send(Run& s);
}  // namespace upgrade
