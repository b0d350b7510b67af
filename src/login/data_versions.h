#pragma once
// After a login: compares the saved game data with the versions of the server, requests what has changed, and then asks
// for the characters. For the current account.
bool loadOwnSkillData();  // loads the saved skills of the body that is played; false: there are none for this version
