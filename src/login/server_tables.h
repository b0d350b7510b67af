#pragma once
// The tables of game data, a set for each server. All code finds those of the running TAB's server in the usual places,
// whichever server the other TABs play on. Main thread.
#include <array>
#include <string>

struct GamePackage {  // of the four, see game_packages.h
  static constexpr int none = 1000;
  int version = none;
  std::string record;  // that it was read for
};

namespace ServerTables {
inline std::array<GamePackage, 4> packages;
inline bool areLooksLoaded = false;

void open();  // for the running TAB, whose server has named its versions
}  // namespace ServerTables
