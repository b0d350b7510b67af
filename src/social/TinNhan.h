#pragma once
// Opens and closes the messages window of the current account, and knows what it shows. Its views are rows of a table,
// see social/messages/views.h. Also remembers the level and the head of other players, for their portraits in the
// window.
#include <string>

#include "tabs/tab.h"

class ChatTab;

namespace TinNhan {
// In the order of the window's left column.
enum View { SYSTEM, PUBLIC, WORLD, CLAN, PARTY, PRIVATE_LIST, PRIVATE, MAIL };

#define MESSAGES_STATE(ROW)                        \
  ROW(int, GetView, SetView, view, TinNhan::WORLD) \
  ROW(Ref<ChatTab>, GetPrivateTab, SetPrivateTab, privateTab, nullptr)
MESSAGES_STATE(TAB_DECLARE)
void Open(View view);                         // defined in messages/window.cpp, like Close()
void Open(const Ref<ChatTab>& conversation);  // opens a conversation or a channel
void Close();  // keeps the typed text as a draft; don't call it while the player is typing
// The channel or conversation that the window shows, or has shown last. Typed messages go there. Null: the view has
// none.
Ref<ChatTab> GetShownTab();
bool IsShowingView(View view);
bool IsShowingChannel(const ChatTab& tab);

struct CharMeta {
  int level = 0, headPart = -1;
};
// A level of 0 or a headPart of -1 is unknown and changes nothing.
void RememberCharMeta(const std::string& name, int level, int headPart);
CharMeta GetCharMeta(const std::string& name);  // also knows the characters on the map
}  // namespace TinNhan

namespace GameScr {
bool getIsTinNhanPanel();  // the window is open
}
