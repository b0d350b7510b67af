#pragma once
// What the player says from the game screen.
#include <string>

#include "base/ref.h"

class ChatTab;

namespace GameScr {
// The receiver is a channel's title or else a player's name. What was said also stands in the own log.
void onChatSubmit(const std::string& text, const std::string& receiver);
void say(const std::string& text, const Ref<ChatTab>& to);
void openChat(int firstKey = 0);  // the chat line; a key that writes nothing doesn't open it
}  // namespace GameScr
