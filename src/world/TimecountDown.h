#pragma once
// A line that the server shows on the HUD: a text or a countdown, with or without an icon.
#include <cstdint>
#include <string>

#include "base/ref.h"

class mGraphics;

class TimecountDown : public Object {
 public:
  enum Mode { FINISH = -2, TEXT = 0, COUNTDOWN = 1 };
  TimecountDown(int id, int iconId, int seconds, std::string text, int mode);

  int id = 0;
  int iconId = -1;  // -1: the line has no icon; any other value: it has the icon with the number `id`
  std::int64_t endTime = 0;
  std::string text;
  int mode = TEXT;
  bool finished = false;

  void setSeconds(int seconds);
  void update();
  bool isActive() const;
  void paint(mGraphics& g, int x, int y);  // x: the right end of the line
};
