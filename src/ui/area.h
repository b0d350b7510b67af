#pragma once
// A rectangle of the screen that is drawn by one and pressed by another. Logical pixels; the edges belong to it.
struct Area {
  int x = 0, y = 0, w = 0, h = 0;

  bool holds(int px, int py) const { return px >= x && px <= x + w && py >= y && py <= y + h; }
  bool isHeld() const;       // the pointer is down in it, or was let go there just now
  bool isTapped() const;     // let go there after a press that has not moved
  bool isPointedAt() const;  // the pointer has just moved over it, without a press
  bool operator==(const Area&) const = default;
};
