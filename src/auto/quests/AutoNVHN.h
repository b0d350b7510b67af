#pragma once
// Does the daily tasks of a school: takes one, kills the monsters it asks for, hands it in, takes the next. Twenty a
// day.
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
  void Hear(const std::string& speech);  // reads how many tasks the character has taken today

 private:
  void Step(const Ref<TaskOrder>& order);
  void ReturnToSchool();

  int count_ = 0;
  std::int64_t nextStep_ = 0;
  int returns_ = 0;  // quick ways back to the school that have been tried
  ReturnTrip way_;
};
