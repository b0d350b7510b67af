#pragma once
// Does the daily tasks of a school, up to twenty a day: takes a task, kills the monsters that it asks for, hands it in,
// and takes the next one.
#include <cstdint>

#include "auto/Auto.h"
#include "auto/steps/ReturnTrip.h"

class TaskOrder;

class AutoNVHN : public Auto {
 public:
  static void Begin();
  static void End();
  static void Toggle();
  static bool IsRunning();

  std::string ToString() const override;
  void Run() override;
  bool RevivesInVillage() const override;
  bool IsValidTarget(const Ref<Mob>& mob, int mobTemplate, int mobId) const override;  // only ordinary monsters
  void ReadTaskCount(const std::string& speech);  // how many tasks the character has taken today

 private:
  void Step(const Ref<TaskOrder>& order);
  void ReturnToSchool();

  int count_ = 0;
  std::int64_t nextStep_ = 0;
  int returns_ = 0;  // how often a quick way back to the school was tried
  ReturnTrip way_;
};
