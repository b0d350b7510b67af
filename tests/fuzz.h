#pragma once
// Limits how long a test with random input goes on. Usually it runs a fixed number of rounds, with the same input in
// every run. With PELQ_FUZZ_SECONDS it runs for that many seconds, with new input in every run. To repeat a failure,
// also set PELQ_FUZZ_SEED to the value that the test has printed.
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "base/random.h"

class Fuzz {
 public:
  explicit Fuzz(int rounds) : left_(rounds) {
    const auto* chosen = std::getenv("PELQ_FUZZ_SEED");
    const auto seed = chosen ? std::strtoull(chosen, nullptr, 10) : randomBits();
    std::printf("PELQ_FUZZ_SEED=%llu\n", static_cast<unsigned long long>(seed));
    std::fflush(stdout);
    setRandomSeed(seed);
  }
  bool goesOn() {
    return seconds_ ? std::chrono::steady_clock::now() - start_ < std::chrono::seconds(std::atoi(seconds_))
                    : left_-- > 0;
  }

 private:
  const char* const seconds_ = std::getenv("PELQ_FUZZ_SECONDS");
  const std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
  int left_;
};
