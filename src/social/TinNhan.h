#pragma once
// The messages window of the current account, for the rest of the game, and the level and head of players who write.
// GameScr::getIsTinNhanPanel() tells whether the window is open. Its views are declared as rows of a table:
// social/messages/views.h.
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
void Open(View view);
void Open(const Ref<ChatTab>& conversation);  // opens a conversation or a channel
void Close();                                 // only after a command of the player
Ref<ChatTab> GetShownTab();                   // the shown channel or conversation, which gets the messages; null: none
bool IsShowingView(View view);
bool IsShowingChannel(const ChatTab& tab);

struct CharMeta {
  int level = 0, headPart = -1;
};
// A level of 0 or a headPart of -1 is unknown and changes nothing.
void RememberCharMeta(const std::string& name, int level, int headPart);
CharMeta GetCharMeta(const std::string& name);  // also of characters on the map
}  // namespace TinNhan
