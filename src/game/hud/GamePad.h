#pragma once
// The stick under the left thumb, one for each TAB: it stands where the finger comes down in the lower left of the
// screen, and holds the movement keys while it is pushed.
class mGraphics;

class GamePad {
 public:
  static GamePad& instance();

  int baseX, baseY, knobX, knobY;
  bool isActive = false;

  GamePad();
  void update();
  void clearKeys();
  void paint(mGraphics& g) const;
};
