#pragma once
// Compares names of characters. The game may put a tag such as "[VIP]" before a name, and upper and lower case don't
// matter.
#include <string>

std::string withoutVipTag(const std::string& name);
std::string comparableName(const std::string& typed);  // the name without the tag and without blanks around it
bool isSameName(const std::string& a, const std::string& b);
