#pragma once
// The number after "-profile=" on the command line, 0-5, which is only written to the log.
namespace ClientProfile {
void parseCommandLine();
int getProfile();
}  // namespace ClientProfile
