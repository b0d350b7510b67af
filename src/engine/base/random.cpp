/*
 * Derives random numbers from one atomic counter, which threads share without a lock.
 */
#include "base/random.h"

#include <atomic>
#include <random>

namespace {
std::atomic<std::uint64_t> state{(std::uint64_t(std::random_device()()) << 32) ^ std::random_device()()};
}

void setRandomSeed(std::uint64_t seed) { state = seed; }

std::uint64_t randomBits() {
  // fetch_add() returns the old state, so the step is added again to get the new one.
  std::uint64_t z = state.fetch_add(0x9E3779B97F4A7C15u) + 0x9E3779B97F4A7C15u;
  z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
  z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
  return z ^ (z >> 31);
}

int randomInt(int from, int below) {
  if (below <= from) return from;
  // The difference is taken in 64 bits because it can exceed an int.
  return int(from + std::int64_t(randomBits() % std::uint64_t(std::int64_t(below) - from)));
}
