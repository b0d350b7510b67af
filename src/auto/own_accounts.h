#pragma once
// The accounts of one window know each other: by their character, on the running TAB's server.
#include <string>

int tabOf(const std::string& character);  // -1: this window doesn't play it
