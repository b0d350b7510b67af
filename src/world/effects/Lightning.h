#pragma once
// The lightning that links the targets of one attack.
#include <cstdint>
#include <vector>

#include "world/effects/Effect2.h"

struct EPosition {
  int x = 0, y = 0;
  int parent = -1;  // index of the previous point in its branch; -1: none
  int mark = -1;    // -1: on the main path, 0: on a side branch
};

class Lightning : public Effect2 {
 public:
  static void spawn(std::vector<EPosition> targets, EPosition source, bool chain, int outlineColor);

  void update() override;
  void paint(mGraphics& g) override;

  int outlineColor = 0xAAB7FC;
  bool hasSource = false;
  EPosition source;
  std::vector<EPosition> targets;
  std::vector<std::vector<EPosition>> branches;  // one for each target
  bool chain = false;                            // true: from target to target; false: from the source to each target
  int revealBudget = 7;                          // how many segments are drawn if `chain` is true; grows with each tick
  int rebuilds = 0;
  std::int64_t lastShift = 0;  // when a chain last moved on to its next target, in hundredths of a second

 private:
  void build();
  void addPath(std::vector<EPosition>& branch, EPosition from, EPosition to);
};
