#pragma once
// The time as the log writes it: "2026-12-31T22:00:00.1230000Z". Any thread.
#include <string>

std::string utcNow();
