#pragma once
// Data for drawing riders and mounts: icons for the head and body of a rider, and their position on each mount. Sent by
// the server, and shared by all accounts on that server.
#include <unordered_map>

#include "base/array.h"

class Message;

struct CharPartInfo {
  struct Offset {
    int dx = 0, dy = 0;
  };
  int value = 0;                            // icon
  std::unordered_map<int, Offset> offsets;  // key: item template of the mount

  using Table = std::unordered_map<int, CharPartInfo>;   // key: id of the body part
  static inline Table tableA1, tableA2, tableA3;         // heads: jumping, riding, galloping; tableA1 also has legs
  static inline Table tableB1, tableB2, tableB3;         // bodies: jumping, riding, galloping
  static inline std::unordered_map<int, int> pairTable;  // filled, but not used
  // For each item template of a mount, its icons by pose.
  static inline std::unordered_map<int, Array<Array<int>>> mountFrameTable;

  static void loadPartOffsets(Message& m);
};
