#pragma once
// The last lines of all channels of the running TAB, as the box on its game screen shows them.
#include <string>

#include "base/MyVector.h"

struct ChatSummaryLine : Object {
  ChatSummaryLine(std::string tag, std::string sender, std::string text, int tagStyle, int nameStyle, int textStyle)
      : tag(std::move(tag)),
        sender(std::move(sender)),
        text(std::move(text)),
        tagStyle(tagStyle),
        nameStyle(nameStyle),
        textStyle(textStyle) {}
  std::string tag, sender, text;       // one that goes on from the line before has only a text
  int tagStyle, nameStyle, textStyle;  // numbers of mFont's styles
};

namespace ChatSummary {
MyVector<ChatSummaryLine>& getLines();  // oldest first, at most 50
void add(ChatSummaryLine line);         // broken into several when it is too long for the box

}  // namespace ChatSummary
