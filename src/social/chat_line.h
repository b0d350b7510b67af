#pragma once
// What the player says from the game screen.
#include <string>

#include "base/ref.h"

class ChatTab;

namespace GameScr {
bool obey(const std::string& typed, const ChatTab& to);     // true: it was an order, and nobody else hears it
void say(const std::string& text, const Ref<ChatTab>& to);  // at once; it also stands in the own log
void openChat();                                            // the chat line, empty
bool openChatByKey(int key);  // by what the keyboard has typed over the world; the letter itself follows
}  // namespace GameScr
