#pragma once
// Does fame tasks for the current account. Asks the server every second what to do next, with the player's settings
// (Preferences::GloryConfig and GloryOpponent), and does it. While AutoGloryEnabled is on, this mode replaces the
// ordinary hunt; without a task, it hunts as usual.
#include <set>
#include <string>

#include "auto/Auto.h"
#include "auto/glory/GloryRoute.h"
#include "base/environment.h"

class Item;
class Message;

class AutoGlory : public Auto {
 public:
  static void SetEnabled(bool on);  // on: also starts the mode if a hunt runs; off: also ends it
  static void Begin();
  static bool IsRunning();
  static bool IsInHurry();  // true: works on a task, so ClientAutoFlow skips its pauses
  static bool IsYenPickupPhase();
  static bool IsWantedItem(const Ref<Item>& item);  // true: a stone or an item for the task, so don't sell it

  std::string ToString() const override { return "Auto danh vọng"; }
  std::string GetButtonCaption() const override { return "D.Vọng"; }
  void Run() override;
  void onStopped() override;

  bool isBetweenTasks() const { return phase_ == TakeTask; }
  void onReply(Message& m);
  void startOver();  // forgets the task, and soon asks the server again

 private:
  enum Phase {
    None = -1,
    TakeTask = 1,
    Hunt = 2,
    HandIn = 3,
    Duel = 4,
    Headmaster = 5,
    Travel = 6,
    Pk = 7,
    Way = 8,
    Yen = 9
  };
  void requestTask();
  void doTask();
  void huntMeanwhile();
  void askForAnotherTask();
  void goToNpc(int kind);
  bool goToPlace();

  int phase_ = None;
  int mobKind_ = -1, taskMap_ = -1;
  int zone_ = -1, zoneForMap_ = -1, zoneSetting_ = -1;  // the zone, and the map and setting for which it was chosen
  std::int64_t askedAt_ = 0, answeredAt_ = 0;           // askedAt_ 0: no reply is awaited
  std::int64_t nextAsk_ = 0, giveUpAt_ = 0;             // giveUpAt_ 0: keep the task
  std::int64_t busyAt_ = steadyMs();                    // when the mode last had a task, or started
  bool isHunting_ = false;                              // true: hunts as usual instead of doing a task
  std::set<int> spared_, wanted_;                       // characters not to attack; item templates to keep
  std::string status_;
  GloryRoute route_;
};
