#pragma once
// What the player says, and the turn in which it is said.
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
  int pauseMs;  // after it
  TinNhan::LinkedItem linked = {};
};
bool obey(const Said& said);       // given to those around, the group hunt's also to the party. True: nobody hears it
void sayInTurn(const Said& said);  // at once, or after the pause of the one before; an order never waits
bool isStillSaying();              // something waits for its turn
Routine sayAll();                  // before the link is closed: until it has left, some seconds at most
void tellUnheard();                // the link is lost: the last words stand in the chat as said
std::int64_t msToNextLine();       // 0 or less: now
void pauseChat(int ms);            // something else was said

bool isSpaceOfLine();         // it goes on with a word that playing keys have begun
void openChat();              // the chat line, empty
bool openChatByKey(int key);  // by what the keyboard has typed over the world; the letter itself follows
// Since a choice that leads to a question of the server, before that has come: it is the answer, and said to nobody.
std::string takeTypedAhead();
}  // namespace GameScr
