#pragma once
// The number after "-profile=" on the command line, 0-5.
namespace ClientProfile {
void parseCommandLine();
int getProfile();
}  // namespace ClientProfile
