#pragma once
// After a login: compares the saved game data with the versions of the server, requests what has changed, and then asks
// for the characters. For the current account.

// Loads the saved skills of the body that is played. False if none are saved for the server's version.
bool loadOwnSkillData();
