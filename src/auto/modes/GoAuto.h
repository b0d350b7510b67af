#pragma once
// Takes the character to the place of a link that the player has tapped in the chat.
#include "auto/Auto.h"
#include "requests/RetryLimit.h"

class GoAuto : public Auto {
 public:
  GoAuto(int map, int zone, int x, int y);  // zone -1: any
  std::string ToString() const override;
  std::string GetButtonCaption() const override { return "Go"; }
  void Run() override;

 private:
  void stepThere();
  int x_, y_;
  int stepsThere_ = 0;
  RetryLimit tries_;
};
