#pragma once
// Opens a menu about a player whose name is in a text or a list, for example to write to that player.
class Value;

namespace GameScr {
inline void (*openPlayerMenu)(const Value& name) = nullptr;  // game/people/player_menu.cpp sets this function
}  // namespace GameScr
