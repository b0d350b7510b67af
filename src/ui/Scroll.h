#pragma once
// Scrolls a list or grid and selects its items. The list follows the finger and scrolls on after a quick release. A tap
// or a long press selects an item. Call setStyle() when the content or the place of the list changes, updateKey() every
// tick while the list may get the input, and updatePos() every tick.
#include "base/array.h"
#include "base/ref.h"

class mGraphics;

struct ScrollResult {
  bool isDowning = false;  // the list is pressed
  int selected = -1;
  bool isFinish = false;  // the press has just ended and has selected an item
};

class Scroll : public Object {
 public:
  int targetX = 0, targetY = 0;  // the scroll position that the list moves towards
  int offsetX = 0, offsetY = 0;  // the scroll position at which it is drawn
  int carryX = 0, carryY = 0;    // the fraction of a pixel that the last movement has left over, in 1/16 pixel
  int viewX = 0, viewY = 0, viewW = 0, viewH = 0;
  int maxX = 0, maxY = 0;
  int dragTicks = 0;
  int pressPos = 0;  // where the press began; -1000 after it has selected an item
  Array<int> history = {0, 0, 0};
  bool isDragging = false;
  bool wasMoving = false;  // the press has stopped a moving list, so it selects nothing
  int speed = 0;           // hundredths of a pixel per tick
  int selected = -1;
  int itemSize = 0;
  int itemCount = 0;  // in a grid: the number of rows
  int columns = 1;
  bool isVertical = true;

  void setStyle(int itemCount, int itemSize, int x, int y, int w, int h, bool vertical = true, int columns = 1);
  ScrollResult updateKey();
  ScrollResult updateKeyVertical();
  ScrollResult updateKeyHorizontal();
  void updatePos();
  void moveTo(int pixel);
  void clear();
  void resetTouch();
  void setClipRect(mGraphics& g, int x, int y, int w, int h);
  void setClip(mGraphics& g);

 private:
  struct Axis;
  ScrollResult step(Axis a);
  void turnWheel(const Axis& a);
  void press(const Axis& a);
  void drag(const Axis& a);
  bool release(const Axis& a);
  int itemAt(int position) const;
};
