#pragma once
// Limits a request that is repeated until something changes. Call next() before each request: the pauses grow, and
// after the last try it allows none for ten minutes.
#include <cstdint>

class RetryLimit {
 public:
  RetryLimit() = default;
  explicit RetryLimit(int most) : most_(most) {}
  enum Next { Wait, Ask, GiveUp };
  Next next(int pauseMs, std::int64_t progress = 0);  // a new value of `progress` starts the count again
  std::int64_t msLeft() const;                        // until the next try
  bool isResting() const { return count_ == 0 && msLeft() > 0; }
  void rest();  // allows nothing for ten minutes

 private:
  int most_ = 10, count_ = 0;
  std::int64_t nextAt_ = 0, progress_ = 0;
};
