/*
 * Reads the number of the profile from the command line, keeps it for getProfile() and logs it.
 */
#include "tabs/ClientProfile.h"

#include <algorithm>

#include "base/environment.h"
#include "base/text.h"
#include "port/port.h"

namespace {
int profile = 0;
constexpr std::string_view option = "-profile=";
}  // namespace

void ClientProfile::parseCommandLine() {
  profile = 0;
  for (std::string_view arg : port::get().host.args()) {
    if (!arg.starts_with(option)) continue;
    // An unreadable number changes nothing; others are limited, so 9 gives 5. The last readable
    // option wins.
    if (auto n = number(arg.substr(option.size()))) profile = int(std::clamp<std::int64_t>(*n, 0, 5));
  }
  log(text("CLIENT PROFILE = ", profile));
}
int ClientProfile::getProfile() { return profile; }
