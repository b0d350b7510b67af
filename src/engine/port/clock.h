#pragma once
// The game time: one clock for frames and one for ticks. advance() moves both clocks forward.
#include <cmath>

class Clock {
 public:
  static constexpr double tickSeconds = 0.033;
  static constexpr int maxTicks = 10;  // in one frame; further due ticks are dropped

  double scale = 1;
  double time() const { return time_; }
  double fixedTime() const { return fixed_; }
  int frame() const { return frame_; }

  // Begins a new frame: adds the seconds since the last one and calls tick for each due tick, up to maxTicks. During a
  // tick, fixedTime() is the time of that tick.
  template <class F>
  void advance(double seconds, F&& tick) {
    frame_++;
    time_ += seconds * scale;
    for (int n = 0; time_ - fixed_ >= tickSeconds; n++) {
      if (n == maxTicks) {
        fixed_ = time_ - std::fmod(time_ - fixed_, tickSeconds);
        return;
      }
      fixed_ += tickSeconds;
      tick();
    }
  }

 private:
  double time_ = 0, fixed_ = 0;
  int frame_ = 0;
};
