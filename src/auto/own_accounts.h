#pragma once
// Finds out which account of this window plays a character, on the server of the current account.
#include <string>

int tabOf(const std::string& character);  // -1: none
