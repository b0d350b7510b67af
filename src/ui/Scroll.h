#pragma once
// Touch scrolling and item selection for one list or grid: the content follows the finger, flies on after a quick
// release, eases to its place, and a tap or a long press selects. The owner calls setStyle when its content or view
// changes, updateKey once a tick while the list has the input, and updatePos every tick.
#include "base/array.h"
#include "base/ref.h"

class mGraphics;

struct ScrollResult {
  bool isDowning = false;  // a finger is on the list
  int selected = -1;
  bool isFinish = false;  // this release completed a selection
};

class Scroll : public Object {
 public:
  int targetX = 0, targetY = 0;  // where the content goes
  int offsetX = 0, offsetY = 0;  // where it is drawn
  int carryX = 0, carryY = 0;    // sixteenths of a pixel
  int viewX = 0, viewY = 0, viewW = 0, viewH = 0;
  int maxX = 0, maxY = 0;
  int dragTicks = 0;
  int pressPos = 0;  // -1000 once something was selected from it
  Array<int> history = {0, 0, 0};
  bool isDragging = false;
  bool wasMoving = false;  // the press stopped a flight
  int speed = 0;           // hundredths of a pixel per tick
  int selected = -1;
  int itemSize = 0;
  int itemCount = 0;  // rows, in a grid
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
