#pragma once
// Sends the chat lines of the current account. There must be a pause between two lines, so further ones wait in a
// queue.
#include <cstdint>
#include <string>

#include "base/ref.h"
#include "base/routine.h"
#include "social/messages/typing.h"

class ChatTab;

namespace GameScr {
constexpr int longestGoodbyeMs = 10000;

struct Said {
  Ref<ChatTab> to;
  std::string text;
  int pauseMs;  // before the next line may be sent
  TinNhan::LinkedItem linked = {};
};
// Runs the text if it is a chat command. These are typed into the public channel, the command for the group hunt also
// into the party channel. True: it was a command, so don't send it.
bool obey(const Said& said);
void sayInTurn(const Said& said);  // sends the line now or after the pause; runs a command at once
bool isStillSaying();              // lines are waiting to be sent
Routine sayAll();  // waits until all lines are sent, at most longestGoodbyeMs; for use before the connection is closed
// After a lost connection: tells the player which lines may not have arrived, because the chat shows them as sent.
void tellUnheard();
std::int64_t msToNextLine();  // until the next line may be sent; 0 or less: now
void pauseChat(int ms);       // for messages that are sent in another way, such as voice

bool isSpaceOfLine();         // it goes on with a word that playing keys have begun
void openChat();              // the chat line, empty
bool openChatByKey(int key);  // by what the keyboard has typed over the world; the letter itself follows
// Since a choice that leads to a question of the server, before that has come: it is the answer, and said to nobody.
std::string takeTypedAhead();
}  // namespace GameScr
