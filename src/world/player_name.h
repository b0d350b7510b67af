#pragma once
// Compares names of characters. The game may put a tag such as "[VIP]" before a name, and upper and lower case don't
// matter.
#include <string>

std::string withoutVipTag(const std::string& name);
std::string comparableName(const std::string& typed);  // without tag and outer blanks, as isSameName() needs it
bool isSameName(const std::string& a, const std::string& b);
