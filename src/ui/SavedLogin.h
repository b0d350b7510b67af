#pragma once
// Passwords in the record store, always sealed: a damaged record, or one from another machine, reads as empty.
#include <string>

namespace SavedLogin {
void savePassword(const std::string& record, const std::string& password);  // an empty password clears the record
std::string loadPassword(const std::string& record);
std::string seal(const std::string& password);  // a text without the password in it; "" for ""
std::string unseal(const std::string& sealed);
}  // namespace SavedLogin
