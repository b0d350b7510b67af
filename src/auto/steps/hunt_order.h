#pragma once
// The line in which the leader of a group hunt tells its members where the hunt is: "[TSN1]leader|session|1|map|zone".
#include <cstdint>
#include <optional>
#include <string>

struct HuntOrder {
  static constexpr int lastMap = 165;  // that it can name
  int leader = 0;                      // character id
  std::int64_t session = 0;            // grows with every "tsn": what comes late from an older one is dropped
  bool isOn = true;
  int map = -1, zone = -1;

  std::string toText() const;
  static std::optional<HuntOrder> read(const std::string& line);  // nothing: it is chat
};
