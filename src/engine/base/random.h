#pragma once
// Random numbers of the whole program; tests set the seed. Any thread.
#include <cstdint>

void setRandomSeed(std::uint64_t seed);
std::uint64_t randomBits();
int randomInt(int from, int below);  // from <= result < below; if there is no such number, `from`
