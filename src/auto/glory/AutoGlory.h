#pragma once
// Works for fame: the server says which of its tasks the running TAB's character is on and what comes next, and this
// mode does it. It asks every second, with the choices of the player (Preferences::GloryConfig and GloryOpponent).
// While AutoGloryEnabled is on it takes the place of slaughter, and hunts on like that for want of a task.
#include <set>
#include <string>

#include "auto/Auto.h"
#include "auto/glory/GloryRoute.h"
#include "base/environment.h"

class Item;
class Message;

class AutoGlory : public Auto {
 public:
  static void SetEnabled(bool on);  // and begins or ends it, when the automatic play is on
  static void Begin();
  static bool IsRunning();
  static bool IsInHurry();  // for a task
  static bool IsYenPickupPhase();
  static bool IsWantedItem(const Ref<Item>& item);  // is not to be sold

  std::string ToString() const override { return "Auto danh vọng"; }
  std::string GetWord() const override { return "D.Vọng"; }
  void Run() override;
  void onStopped() override;

  bool isBetweenTasks() const { return phase_ == TakeTask; }
  void take(Message& m);  // from the server
  void startOver();       // nothing that it has said counts any more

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
  void ask();
  void act();
  void huntMeanwhile();
  void askForAnotherTask();
  void goToNpc(int kind);
  bool isInPlace();

  int phase_ = None;
  int mobKind_ = -1, taskMap_ = -1;
  int zone_ = -1, zoneForMap_ = -1, zoneSetting_ = -1;  // chosen for that map, with that setting
  std::int64_t askedAt_ = 0, answeredAt_ = 0;           // 0: no answer is awaited; there was none
  std::int64_t nextAsk_ = 0, giveUpAt_ = 0;             // 0: it has something to fight
  std::int64_t busyAt_ = steadyMs();                    // when it last had a task
  bool isHunting_ = false;                              // meanwhile
  std::set<int> spared_, wanted_;                       // characters, item templates
  std::string status_;
  GloryRoute route_;
};
