#pragma once
// Slaughter: fights the monsters of a map, where it was begun.
#include "auto/Auto.h"

class TanSat : public Auto {
 public:
  TanSat(int mobTemplate, int mobId);  // -1: all; it stays on the map the character is on
  static bool IsOn();                  // or what the player takes for it: the fight for fame
  static void Toggle();
  // The one that runs: its home is where its player has begun it, or has sent it now.
  static void Settle(int map);
  static void HuntAt(int map);  // for as long as a training map or a pass wants it there
  static void HuntHere();       // after that; from a village it goes home
  static void TakeZone();       // goes by what the player has set now
  std::string ToString() const override;
  std::string GetWord() const override { return "Treo"; }
  void Run() override;
  bool GoHome() override;
  void ChangeZoneWhenNoMob(int mobTemplate, int mobId) override;

 private:
  int mobTemplate_, mobId_;
  int home_;
  int kindHere() const;
  int ground() const;  // home; where it was begun in a village, the nearest place to hunt
  bool comeBack();
};
