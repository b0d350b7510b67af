#pragma once
// The last lines of all channels of the running TAB, as the box on its game screen shows them.
#include <string>

#include "base/MyVector.h"
#include "social/messages/rich_text.h"

struct ChatSummaryLine : Object {
  std::string tag, sender;  // one that goes on from the line before has only a text
  TinNhan::TextLine text;
  int tagStyle = 0, nameStyle = 0, textStyle = 0;  // numbers of mFont's styles
  std::string partner;                             // of the conversation that it belongs to; empty: of none
};

// What was said, before it is broken into lines.
struct ChatSummaryEntry {
  std::string tag, sender, text;
  int tagStyle, nameStyle, textStyle;
  std::string partner = {};
};

namespace ChatSummary {
MyVector<ChatSummaryLine>& getLines();  // oldest first, at most 50
void add(const ChatSummaryEntry& entry);
}  // namespace ChatSummary
