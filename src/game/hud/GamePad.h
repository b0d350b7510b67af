#pragma once
// The touch stick, one for each account. It rests in the lower left corner and moves to where the player presses there.
// While it is pushed, it holds down a movement key.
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
