#pragma once
// The last chat messages and toasts of the current account, for the chat box of the HUD.
#include <string>

#include "base/MyVector.h"
#include "social/messages/rich_text.h"

class ChatTab;

struct ChatSummaryLine : Object {
  std::string tag, sender;  // both empty if the line continues the one before
  TinNhan::TextLine text;
  int tagStyle = 0, nameStyle = 0, textStyle = 0;  // numbers of mFont's styles
  Ref<ChatTab> talk;  // the conversation or channel that a tap on the line opens; null: the tap calls openMessages()
};

// A message, before it is broken into lines.
struct ChatSummaryEntry {
  std::string tag, sender, text;
  int tagStyle, nameStyle, textStyle;
  Ref<ChatTab> talk = nullptr;
};

namespace ChatSummary {
MyVector<ChatSummaryLine>& getLines();  // oldest first, at most 50
void add(const ChatSummaryEntry& entry);
}  // namespace ChatSummary
