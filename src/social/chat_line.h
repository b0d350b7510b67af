#pragma once
// Sends the chat lines of the current account. There must be a pause between two lines, so further ones wait in a
// queue. Also opens the chat line when the player begins to type.
#include <cstdint>
#include <string>

#include "base/ref.h"
#include "base/routine.h"
#include "social/messages/message_input.h"

class ChatTab;

namespace GameScr {
constexpr int longestSendMs = 10000;

struct ChatLine {
  Ref<ChatTab> to;
  std::string text;
  int pauseMs;  // pause before the next line may be sent
  TinNhan::LinkedItem linked = {};
};
// If the text is a chat command, runs it and returns true; the line isn't sent then. Commands work in the public
// channel, and the one for the party's hunt ("tsn") also in the party channel.
bool runChatCommand(const ChatLine& line);
// Runs the text if it is a command, and returns true then. auto/chat/chat_commands.cpp sets this function.
inline bool (*runCommand)(const std::string& text) = nullptr;
void queueChatLine(const ChatLine& line);  // sends the line now or after the pause; runs a command at once
bool hasUnsentLines();                     // lines are waiting to be sent, and the account is connected
// Waits until all lines are sent, at most longestSendMs. For use before the connection is closed.
Routine waitUntilSent();
// After a lost connection: tells the player which lines may not have arrived, because the chat shows them as sent.
void reportUnsentLines();
std::int64_t msToNextLine();  // until the next line may be sent; 0 or less: now
// Starts a pause in which no line is sent. Call it after a message that was sent in another way, such as voice.
void pauseChat(int ms);

// True if the last key was a Space inside typed text, such as "a oi". Such a Space attacks only if an enemy is in
// focus, and it never starts a talk.
bool isSpaceInTypedText();
void openChat();  // opens an empty chat line to the players around
// If nothing is open over the game, Tab and all letters and signs that aren't keys of the game open the chat line.
// Returns true then. The letter or sign itself follows as text.
bool openChatByKey(int key);
// Returns and clears what the player has typed while a question of the server was on its way. It is meant as the
// answer, so it isn't sent as chat.
std::string takeTypedAhead();
}  // namespace GameScr
