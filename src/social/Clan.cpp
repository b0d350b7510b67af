#include "social/Clan.h"

#include "base/text.h"
#include "platform/KavroUtil.h"
#include "platform/mResources.h"

namespace {
constexpr const char* colours[] = {"c0", "c1", "c2", "c1", "c1", "c2"};

// Writes an entry as a line of the log. Empty if the entry can't be read.
std::string line(const std::string& entry) {
  const auto fields = split(entry, ",");
  if (fields.size() < 4) return "";
  const auto kind = number(fields[1]);
  if (!kind) return "";
  if (*kind < 0 || *kind >= std::int64_t(std::size(colours))) return fields[0] + "\n";
  const auto& words = mResources::clanLog;
  return text(colours[*kind], fields[0], fields[0].empty() ? "" : " ", words[*kind + 1], " ",
              KavroUtil::groupDigits(fields[2]), " ", words[0], " ", fields[3], "\n");
}
}  // namespace

void Clan::setLog(const std::string& text) {
  log.clear();
  for (auto& entry : split(text, "\n")) log += line(trim(entry));
}
