/*
 * Strips a leading tag and its blanks from names, then compares what is left byte by byte and, if
 * that fails, in lower case.
 */
#include "world/player_name.h"

#include <algorithm>

#include "base/text.h"

std::string withoutVipTag(const std::string& name) {
  for (std::string_view tag : {"[S_VIP]", "[V_VIP]", "[VIP]", "[V]"}) {
    if (!name.starts_with(tag)) continue;
    const auto rest = name.substr(tag.size());
    // After a name that is nothing but a tag, find_first_not_of() gives npos; min() turns that
    // into an empty result instead of an exception.
    return rest.substr(std::min(rest.find_first_not_of(' '), rest.size()));
  }
  return name;
}

std::string comparableName(const std::string& typed) { return trim(withoutVipTag(composed(trim(typed)))); }

bool isSameName(const std::string& a, const std::string& b) {
  const auto plainA = withoutVipTag(a), plainB = withoutVipTag(b);
  return plainA.size() == plainB.size() && (plainA == plainB || toLower(plainA) == toLower(plainB));
}
