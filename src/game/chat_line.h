#pragma once
// What the player says from the game screen.
#include <string>

namespace GameScr {
// The receiver is a channel's title or else a player's name. What was said also stands in the own log.
void onChatSubmit(const std::string& text, const std::string& receiver);
}  // namespace GameScr
