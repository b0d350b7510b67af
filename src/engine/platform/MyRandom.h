#pragma once
// Random numbers as an object. All of them draw from the program's one generator, which tests can seed.
class MyRandom {
 public:
  int next();                  // 0 to 2147483646
  int next(int max);           // 0 to max - 1; throws below 0
  int next(int min, int max);  // min to max - 1; throws when max < min
};
