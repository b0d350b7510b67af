#pragma once
// Reads the four packages of game data that a server sends. Each function reads a whole package into the tables that
// all accounts on that server share, and returns its version. If the package is damaged, it throws and changes nothing.
// The tables for drawing are only saved as records; game_tables.h and SmallImage.h load them.
class myReader;

int readGameData(myReader& in);   // tables for drawing, tasks, levels, upgrades, timed effects
int readMapData(myReader& in);    // maps, NPCs, monsters
int readSkillData(myReader& in);  // classes and their skills
int readItemData(myReader& in);   // items and their options
