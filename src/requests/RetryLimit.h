#pragma once
// Limits how often a request or another action is repeated while it has no effect. Call next() before each attempt, and
// go ahead only if the result is Ask. The pauses between attempts grow. After GiveUp, no attempt is allowed for ten
// minutes.
#include <cstdint>

class RetryLimit {
 public:
  RetryLimit() = default;
  explicit RetryLimit(int most) : maxAttempts_(most) {}
  enum Next { Wait, Ask, GiveUp };
  // A new value of `progress` starts the count again, also during the ten minutes.
  Next next(int pauseMs, std::int64_t progress = 0);
  std::int64_t msLeft() const;  // until the next attempt is allowed
  bool isResting() const { return count_ == 0 && msLeft() > 0; }
  void rest();  // allows nothing for ten minutes

 private:
  int maxAttempts_ = 10, count_ = 0;
  std::int64_t nextAt_ = 0, progress_ = 0;
};
