#pragma once
// Base of everything that moves in the world. An object also keeps its position of one tick ago, so that a frame
// between two ticks can show it between both positions. ClientRender.h tells how to paint it.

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
  static constexpr int farAway = -1'000'000;  // makes Moving::hasJumped() true for new objects, so they don't slide in
  int value_;
  int lastValue_ = farAway;  // the value before the tick changedIn_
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
  bool hasJumped() const;  // true: the last move was too long to be shown smoothly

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
