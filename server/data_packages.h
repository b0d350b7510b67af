#pragma once
// The four packages of game data that a client keeps between logins, made from the content.

#include <cstdint>
#include <string>

#include "content.h"
#include "wire.h"

namespace practice {

struct DataPackages {
  std::string data, map, skill, item;  // the first byte of each is its version, which changes with its content

  static DataPackages of(const Content& content);
  Out versions(const Content& content) const;  // the message Versions
};

std::int64_t expForLevel(int level);  // exp needed to get from this level to the next one
constexpr int levelCount = 100;

}  // namespace practice
