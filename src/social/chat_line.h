#pragma once
// What the player says from the game screen.
#include <string>

#include "base/ref.h"

class ChatTab;

namespace GameScr {
// The receiver is a channel's title or else a player's name. What was said also stands in the own log.
void onChatSubmit(const std::string& text, const std::string& receiver);
void say(const std::string& text, const Ref<ChatTab>& to);
void openChat();              // the chat line, empty
bool openChatByKey(int key);  // by what the keyboard has typed over the world; the letter itself follows
}  // namespace GameScr
