#pragma once
// The lightning that links the targets of one attack.
#include <cstdint>
#include <vector>

#include "world/Effect2.h"

struct EPosition {
  int x = 0, y = 0;
  int parent = -1;  // the point before it in its branch
  int mark = -1;    // -1: on the main path; 0: a twig, or a target already taken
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
  bool chain = false;                            // from target to target, else all from the source
  int revealBudget = 7;                          // segments drawn in one frame of a chain
  int rebuilds = 0;
  std::int64_t lastShift = 0;  // hundredths of a second

 private:
  void build();
  void walk(std::vector<EPosition>& branch, EPosition from, EPosition to);
};
