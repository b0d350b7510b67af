#pragma once
// The running TAB's messages window, as the rest of the game sees it, and what is known of those who write. Whether it
// is open says GameScr::getIsTinNhanPanel. What it shows are rows of a table: social/messages/views.h.
#include <string>

#include "tabs/tab.h"

class ChatTab;

namespace TinNhan {
enum View { SYSTEM, PUBLIC, WORLD, CLAN, PARTY, PRIVATE_LIST, PRIVATE, MAIL };  // from the top of its column

#define MESSAGES_STATE(ROW)                        \
  ROW(int, GetView, SetView, view, TinNhan::WORLD) \
  ROW(Ref<ChatTab>, GetPrivateTab, SetPrivateTab, privateTab, nullptr)
MESSAGES_STATE(TAB_DECLARE)
void Open(View view);
void Open(const Ref<ChatTab>& conversation);  // or a channel
void Close();                                 // by its player: nothing else does
bool IsShowingView(View view);
bool IsShowingChannel(const ChatTab& tab);

struct CharMeta {
  int level = 0, headPart = -1;
};
void RememberCharMeta(const std::string& name, int level, int headPart);  // 0 and -1: not said this time
CharMeta GetCharMeta(const std::string& name);                            // also of who stands in the map
}  // namespace TinNhan
