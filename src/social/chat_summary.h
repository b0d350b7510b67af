#pragma once
// The last lines of all channels of the running TAB, as the box on its game screen shows them.
#include <string>

#include "base/MyVector.h"
#include "social/messages/rich_text.h"

class ChatTab;

struct ChatSummaryLine : Object {
  std::string tag, sender;  // one that goes on from the line before has only a text
  TinNhan::TextLine text;
  int tagStyle = 0, nameStyle = 0, textStyle = 0;  // numbers of mFont's styles
  Ref<ChatTab> talk;                               // where it is answered; null: where all hear it, or nowhere
};

// What was said, before it is broken into lines.
struct ChatSummaryEntry {
  std::string tag, sender, text;
  int tagStyle, nameStyle, textStyle;
  Ref<ChatTab> talk = nullptr;
};

namespace ChatSummary {
MyVector<ChatSummaryLine>& getLines();  // oldest first, at most 50
void add(const ChatSummaryEntry& entry);
}  // namespace ChatSummary
