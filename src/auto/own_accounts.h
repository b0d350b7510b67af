#pragma once
// The accounts of one window know each other by name.
#include <string>

int tabOf(const std::string& character);  // -1: this window doesn't play it
