#pragma once
// Takes the character to the map of a fame task. The server names the next door or NPC, one step at a time. To
// region maps and the clan war, the program finds the way itself.
#include <cstdint>
#include <optional>
#include <string>

#include "base/ref.h"
#include "requests/RetryLimit.h"
#include "ui/area.h"

class Auto;
class myReader;

class GloryRoute {
 public:
  void goTo(const Ref<Auto>& mode, int map, int zone);  // call in each tick; zone -1: any
  void onReply(myReader& in);
  void reset();
  // True: no way was found, the server doesn't name one, or a door stays closed.
  bool isLost() const { return tries_.isResting(); }

 private:
  struct Step {
    int from, kind, next;
    int x, y;
    Area door;
    int npc, menu;
  };
  void requestStep();
  void followStep();
  bool leave(const Step& step);

  static constexpr int mostTries = 30;  // attempts to leave a map or to get the next step

  int target_ = -1;
  std::optional<Step> step_;
  int failures_ = 0, closedDoorMap_ = -1;   // closedDoorMap_: the map whose door doesn't open
  std::int64_t triedAt_ = 0, nextAsk_ = 0;  // triedAt_ 0: the step hasn't been tried yet
  RetryLimit tries_{mostTries};
  std::string text_;
};
