#pragma once
// What the running TAB's window of messages shows, and what is known of who wrote them. Whether the window is open says
// GameScr::getIsTinNhanPanel.
#include <string>

#include "app/tab.h"

class ChatTab;

namespace TinNhan {
enum View { SYSTEM, PUBLIC, WORLD, CLAN, PARTY, PRIVATE_LIST, PRIVATE, MAIL };

#define MESSAGES_STATE(ROW)                        \
  ROW(int, GetView, SetView, view, TinNhan::WORLD) \
  ROW(Ref<ChatTab>, GetPrivateTab, SetPrivateTab, privateTab, nullptr)
MESSAGES_STATE(TAB_DECLARE)
bool IsShowingView(View view);
bool IsShowingChannel(const ChatTab& tab);

struct CharMeta {
  int level = 0, headPart = -1;
};
void RememberCharMeta(const std::string& name, int level, int headPart);  // 0 and -1: not said this time
CharMeta GetCharMeta(const std::string& name);
}  // namespace TinNhan
