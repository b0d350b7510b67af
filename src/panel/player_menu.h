#pragma once
// The menu of what can be done with another player, for every text that contains a player's name.
class Value;

namespace GameScr {
inline void (*openPlayerMenu)(const Value& name) = nullptr;  // game/people/player_menu.cpp sets this function
}  // namespace GameScr
