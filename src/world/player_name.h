#pragma once
// Names of characters as they are compared: the game may write a tag before one, and no two differ by capitals alone.
#include <string>

std::string withoutVipTag(const std::string& name);
bool isSameName(const std::string& a, const std::string& b);
