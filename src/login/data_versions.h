#pragma once
// The game data of this machine against that of the running TAB's server: what differs is fetched, then the server is
// asked for the characters.
bool loadOwnSkillData();  // what is stored for the body that is played now; false: nothing that fits
