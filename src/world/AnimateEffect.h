#pragma once
// Weather over the map: falling leaves or snow.
#include <vector>

#include "world/Effect2.h"

class AnimateEffect : public Effect2 {
 public:
  enum Kind { KIND_LEAVES = 1, KIND_SNOW = 3 };
  AnimateEffect(int kind, int count);

  void trackRender() override;
  void update() override;
  void paint(mGraphics& g) override;

  struct Particle : Object {
    int x = 0, y = 0;  // tenths of a pixel
    int drift = 0, depth = 0;
    int counter = 0, period = 16;
  };
  int kind = 0;
  std::vector<Ref<Particle>> particles;

 private:
  void place(Particle& p, bool isNew);
};
