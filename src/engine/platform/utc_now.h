#pragma once
// The current time in UTC, for log lines about the connection: "2026-12-31T22:00:00.1230000Z". Any thread.
#include <string>

std::string utcNow();
