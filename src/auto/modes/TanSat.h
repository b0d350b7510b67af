#pragma once
// Slaughter: fights the monsters of a map, where it was begun.
#include "auto/Auto.h"

class TanSat : public Auto {
 public:
  TanSat(int mobTemplate, int mobId);  // -1: all; it stays on the map the character is on
  static bool IsOn();                  // or what the player takes for it: the fight for fame
  static void Toggle();
  static void Settle();    // the one that runs stays where its player has sent it
  static void TakeZone();  // the one that runs goes by what the player has set now
  std::string ToString() const override;
  std::string GetWord() const override { return "Treo"; }
  void Run() override;
  bool GoHome() override;
  void ChangeZoneWhenNoMob(int mobTemplate, int mobId) override;

 private:
  int mobTemplate_, mobId_;
  int home_;  // passes, and whoever brings it back from an errand, change mapId
};
