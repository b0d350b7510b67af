#pragma once
// Does the beast hunts of the school: takes the task, looks for the beast in one zone after another, hands the task in.
#include "auto/Auto.h"
#include "auto/steps/ReturnTrip.h"
#include "base/environment.h"

class TaskOrder;

class AutoTaThu : public Auto {
 public:
  static void Start();
  static void Stop();
  static void Toggle();
  static bool IsRunning();

  std::string ToString() const override;
  void Run() override;
  bool RevivesInVillage() const override { return true; }

 private:
  void Hunt(const TaskOrder& order);
  void ChangeBeastZone();
  void AskQuestMaster(const Ref<TaskOrder>& order);
  void GoToSchool();

  std::int64_t lastBeast_ = steadyMs(), nextStep_ = 0, nextHit_ = 0, walkAt_ = 0;
  int misses_ = 0;  // ticks without a beast in this zone
  std::size_t zone_ = 0;
  int school_ = -1;        // the map where the quest master was last seen
  int teleportFrom_ = -1;  // the map from which the server was last asked to move the character to the school
  ReturnTrip way_;
};
