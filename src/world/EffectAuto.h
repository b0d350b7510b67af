#pragma once
// An animation at a point that the server names by id. Frames and picture are fetched when they are first needed,
// shared by all TABs and dropped again after a while.
#include <cstdint>

#include "platform/myReader.h"
#include "world/Effect2.h"

class EffectAuto : public Effect2 {
 public:
  // loopByte: passes, or with bit 7 endless. seconds: above 0, plays until then. dir: 1 as drawn, -1 mirrored.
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
  std::int64_t awaitedUntil = 0;  // ms; what the server doesn't send by then is not shown
};
