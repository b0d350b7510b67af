#pragma once
// The touch stick, one for each account. It appears where the player presses in the lower left of the screen, and holds
// down the movement keys while it is pushed.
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
