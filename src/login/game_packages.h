#pragma once
// The four packages of game data that a server keeps for its clients. Each reader takes a whole package, fills the
// tables that all TABs share and gives the package's version. It throws for a damaged one, and then changes nothing.
class myReader;

int readGameData(myReader& in);   // looks, tasks, levels, upgrades, states
int readMapData(myReader& in);    // maps, NPCs, monsters
int readSkillData(myReader& in);  // classes and their skills
int readItemData(myReader& in);   // items and their options
