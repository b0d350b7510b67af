#pragma once
// What is asked in vain ends. Whoever asks the server for the same thing until something changes asks here first: the
// pauses grow, and after the last try there is one of ten minutes.
#include <cstdint>

class Tries {
 public:
  Tries() = default;
  explicit Tries(int most) : most_(most) {}
  enum Next { Wait, Ask, GiveUp };
  Next next(int pauseMs, std::int64_t progress = 0);  // another progress than at the last try: it begins anew
  std::int64_t msLeft() const;                        // until the next
  bool isResting() const { return count_ == 0 && msLeft() > 0; }
  void rest();  // for ten minutes

 private:
  int most_ = 10, count_ = 0;
  std::int64_t nextAt_ = 0, progress_ = 0;
};
