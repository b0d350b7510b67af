#pragma once
// The way to a map of a fame task: the server names the next door or person, one step at a time.
#include <cstdint>
#include <optional>
#include <string>

#include "auto/Tries.h"
#include "base/ref.h"
#include "ui/area.h"

class Auto;
class myReader;

class GloryRoute {
 public:
  void goTo(const Ref<Auto>& mode, int map, int zone);  // zone -1: any. Once a tick
  void take(myReader& in);                              // the next step
  void reset();
  bool isLost() const { return tries_.isResting(); }  // nobody knows a way, or its door stays shut

 private:
  struct Step {
    int from, kind, next;
    int x, y;
    Area door;
    int npc, menu;
  };
  void ask();
  void follow();
  bool leave(const Step& step);

  static constexpr int mostTries = 30;  // to leave a map, or to hear how

  int target_ = -1;
  std::optional<Step> step_;
  int failures_ = 0, shutOn_ = -1;          // the map whose door doesn't open
  std::int64_t triedAt_ = 0, nextAsk_ = 0;  // 0: not yet
  Tries tries_{mostTries};
  std::string text_;
};
