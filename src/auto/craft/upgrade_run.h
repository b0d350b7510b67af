#pragma once
// The automatic upgrade of the current account while it is under way. AutoEquipmentUpgrade.cpp takes the character to
// the smith and chooses what to do next; upgrade_attempt.cpp has the steps of one attempt. Times are milliseconds.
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
struct Reply {  // a reply of the server that the upgrade waits for
  bool (*hasCome)(const Run&);
  const char* whenLate;  // the text for the player when the reply is late
};
extern const Reply result;  // the reply with the result of an attempt
inline constexpr auto timeoutText = "quá thời gian chờ; không gửi lặp thao tác. Kiểm tra thông báo server.";

struct Run {
  Ref<Item> target;  // null: no upgrade is running
  int charId = 0;
  int bodySlot = -1;    // the target's place on the body; -1: it comes from the bag
  int bagIndex = -1;    // the target's slot in the bag when it was chosen, or last put into the panel; -1: none
  Materials materials;  // stones and insurance for the attempt in the panel
  bool isCareful = false;
  const Reply* awaited = nullptr;  // the reply to wait for before the next step; null: none
  std::int64_t nextAt = 0;
  std::int64_t deadline = 0;      // until when the awaited reply must come or, without one, a request be sent
  std::int64_t missingUntil = 0;  // until when to look for a target that has left its slot; 0: it is there
  RetryLimit trips;               // after a failure, no new run for ten minutes, unless a setting changes
  RetryLimit putOn{4};            // requests to put the item on again
  bool mustFinish = false;        // no further attempt in this run
  std::string reason;
};
Run& run();
void awaitReply(Run& s, const Reply& reply);
// endRun() and failRun() tell the player the reason. An item that was worn is put on again before the run ends.
void endRun(Run& s, const std::string& reason);   // something is missing; the next run starts as soon as it is there
void failRun(Run& s, const std::string& reason);  // something has failed; the next run starts after a pause

bool isInPanel(const Run& s);
Ref<Item> wornAt(int slot);
bool isWorn(const Run& s);

// ---- At the smith's
std::string obstacle(const Run& s);  // the reason why the next attempt can't start, for the player; empty: it can
bool needsInsurance(const Run& s);   // true: buy insurance before the attempt
void buyInsurance(Run& s);
void takeOff(Run& s);
void fillPanel(Run& s);
bool isPanelFilled(const Run& s);  // the item and its stones are in the upgrade panel
void send(Run& s);
}  // namespace upgrade
