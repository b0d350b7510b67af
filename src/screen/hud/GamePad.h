#pragma once
// The touch stick, one for each account. It rests in the lower left corner. A press in that part of the screen moves
// the stick to the pointer. While the stick is pushed, it holds down a movement key.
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
