#pragma once
// An animation at a point of the map. The server names the animation by its id. The frames and the image are loaded
// when they are first needed, shared by all accounts, and dropped after a while.
#include <cstdint>

#include "platform/myReader.h"
#include "world/effects/Effect2.h"

class EffectAuto : public Effect2 {
 public:
  // loopByte: how often the animation plays; if bit 7 is set, it never ends. seconds: if above 0, the animation plays
  // for this time instead. dir: 1 as drawn, -1 mirrored.
  static void add(int id, int x, int y, int loopByte, int seconds, int dir);
  static void setFrameData(int id, const Bytes& bytes);
  static void setImage(int id, const Bytes& bytes);
  static void expireImages();
  static void expireFrameData();

  void update() override;
  void paint(mGraphics& g) override;

  int id = 0;
  int x = 0, y = 0;
  int dir = 1;
  int loops = 0;
  bool endless = false;
  std::int64_t endTime = -1;  // ms; -1: not timed
  int step = 0;
  // When to stop waiting for the frames and the image, in ms. Endless animations keep waiting.
  std::int64_t awaitedUntil = 0;
};
