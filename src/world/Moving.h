#pragma once
// Base of everything that moves in the world. It knows its position one tick ago, so that frames between two ticks can
// show it on its way. ClientRender.h tells how to paint it.

// A coordinate in map pixels. It is used like an int, and remembers its value one tick ago. Main thread.
class Coordinate {
 public:
  explicit Coordinate(int value) : value_(value) {}
  Coordinate(const Coordinate& other) : Coordinate(other.value_) {}
  Coordinate& operator=(const Coordinate& other) { return *this = other.value_; }
  Coordinate& operator=(int value) {
    if (changedIn_ != tick) lastValue_ = value_;
    changedIn_ = tick;
    value_ = value;
    return *this;
  }
  Coordinate& operator+=(int change) { return *this = value_ + change; }
  Coordinate& operator-=(int change) { return *this = value_ - change; }
  operator int() const { return value_; }

  int oneTickAgo() const { return changedIn_ == tick - 1 ? lastValue_ : value_; }  // for use between two ticks

  static inline int tick = 0;  // the running tick; between two ticks, the next one

 private:
  static constexpr int farAway = -1'000'000;  // shows new objects at their place at once, see Moving::hasJumped()
  int value_;
  int lastValue_ = farAway;  // before the tick changedIn_
  int changedIn_ = tick;
};

class Moving {
 public:
  explicit Moving(int x = 0, int y = 0) : x(x), y(y) {}

  int getX() const { return x; }
  int getY() const { return y; }

  // The position to paint: between those of the last two ticks. Outside of painting, the same as x and y.
  int paintedX() const;
  int paintedY() const;
  bool hasJumped() const;  // moved so far in the last tick that the new position is shown at once

  // The position in the last frame, to find out what the player has tapped.
  int lastPaintedX() const { return lastPaint_.tick == Coordinate::tick ? lastPaint_.x : x; }
  int lastPaintedY() const { return lastPaint_.tick == Coordinate::tick ? lastPaint_.y : y; }
  void setLastPainted(int paintedX, int paintedY) { lastPaint_ = {paintedX, paintedY, Coordinate::tick}; }

  Coordinate x, y;

 private:
  struct {
    int x = 0, y = 0;
    int tick = -1;
  } lastPaint_;
};
