#pragma once
// Weather over the map: falling leaves or snow.
#include <vector>

#include "world/effects/Effect2.h"

class AnimateEffect : public Effect2 {
 public:
  enum Kind { KIND_LEAVES = 1, KIND_SNOW = 3 };
  AnimateEffect(int kind, int count);

  void update() override;
  void paint(mGraphics& g) override;

  struct Particle {
    int x = 0, y = 0;          // tenths of a pixel
    int lastX = 0, lastY = 0;  // one tick ago
    int drift = 0, depth = 0;
    int counter = 0, period = 16;
  };
  int kind = 0;
  std::vector<Particle> particles;

 private:
  void place(Particle& p, bool isNew);
};
