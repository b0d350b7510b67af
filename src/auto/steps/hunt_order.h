#pragma once
// The chat line that tells the members of a group hunt where the leader hunts: "[TSN1]leader|session|1|map|zone".
#include <cstdint>
#include <optional>
#include <string>

struct HuntOrder {
  static constexpr int lastMap = 165;  // the highest map that members accept
  int leader = 0;                      // character id
  std::int64_t session = 0;            // grows with each "tsn" of the leader; lines with a lower number are ignored
  bool isOn = true;
  int map = -1, zone = -1;

  std::string toText() const;
  static std::optional<HuntOrder> read(const std::string& line);  // empty: it is ordinary chat
};
