/*
 * Writes a hunt order as a line of chat and reads it back. Reading is strict: a missing prefix, a
 * wrong number of fields or a value out of range gives an empty result.
 */
#include "auto/steps/hunt_order.h"

#include <array>

#include "base/text.h"

namespace {
constexpr std::string_view prefix = "[TSN1]";
constexpr int lastZone = 255;
}  // namespace

std::string HuntOrder::toText() const {
  return text(prefix, leader, "|", session, "|", isOn ? 1 : 0, "|", map, "|", zone);
}

std::optional<HuntOrder> HuntOrder::read(const std::string& line) {
  if (!line.starts_with(prefix)) return {};
  const auto fields = split(line.substr(prefix.size()), "|");
  std::array<std::int64_t, 5> values{};
  if (fields.size() != values.size()) return {};
  for (std::size_t i = 0; i < values.size(); i++) {
    const auto value = number(fields[i]);
    if (!value) return {};
    values.at(i) = *value;
  }
  const auto [leader, session, flag, map, zone] = values;
  const auto isWithin = [](std::int64_t v, std::int64_t last) { return v >= 0 && v <= last; };
  // The comparison refuses a leader that doesn't fit into an int: 4294967297 would be cut to 1.
  // Map or zone -1 is refused too.
  if (leader != int(leader) || session < 0 || !isWithin(flag, 1) || !isWithin(map, HuntOrder::lastMap) ||
      !isWithin(zone, lastZone))
    return {};
  return HuntOrder{int(leader), session, flag == 1, int(map), int(zone)};
}
