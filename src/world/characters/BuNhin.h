#pragma once
// A straw training dummy with a name and a fixed place. Monsters attack it as they attack players.
#include <string>

#include "base/ref.h"

class mGraphics;

class BuNhin : public Object {
 public:
  BuNhin(std::string name, int x, int y) : name(std::move(name)), x(x), y(y) {}
  void onHit() { hitPending = true; }
  bool isInView() const;
  void paint(mGraphics& g);

  std::string name;
  int x = 0, y = 0;
  bool hitPending = false;
  int flashFrame = -1;  // the game tick in which the hit is shown
};
