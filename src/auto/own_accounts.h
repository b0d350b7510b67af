#pragma once
// Finds the account of this window that plays a character, on the current account's server.
#include <string>

int tabOf(const std::string& character);  // -1: none
