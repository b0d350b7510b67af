#pragma once
// What is asked in vain ends. Whoever asks the server for the same thing until something changes asks here first: the
// pauses grow, and after the last try there is one of ten minutes.
#include <cstdint>

class Tries {
 public:
  explicit Tries(int most = 10) : most_(most) {}
  enum Next { Wait, Ask, GiveUp };
  Next next(int pauseMs, std::int64_t progress = 0);  // another progress than at the last try: it begins anew
  std::int64_t msLeft() const;                        // until the next
  void rest();                                        // for ten minutes

 private:
  int most_, count_ = 0;
  std::int64_t nextAt_ = 0, progress_ = 0;
};
