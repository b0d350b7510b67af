#pragma once
// How riders and mounts are drawn: replacement pictures and places by body part and mount. Shared by all TABs.
#include <unordered_map>

#include "base/array.h"

class Message;

struct CharPartInfo {
  struct Offset {
    int dx = 0, dy = 0;
  };
  int value = 0;                            // icon
  std::unordered_map<int, Offset> offsets;  // by the mount's item template

  using Table = std::unordered_map<int, CharPartInfo>;  // by part id
  static inline Table tableA1, tableA2, tableA3;        // heads: jumping, riding, galloping
  static inline Table tableB1, tableB2, tableB3;        // bodies, the same
  static inline std::unordered_map<int, int> pairTable;
  static inline std::unordered_map<int, Array<Array<int>>> mountFrameTable;  // frames by pose, by mount template

  static void loadPartOffsets(Message& m);
};
