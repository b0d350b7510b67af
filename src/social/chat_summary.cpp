/*
 * Breaks chat entries and toasts into lines as wide as the chat box and keeps the newest. Entries
 * come in through add(), toasts through a listener that passes them on to add(). The box reads the
 * result from getLines().
 */
#include "social/chat_summary.h"

#include <algorithm>

#include "base/text.h"
#include "platform/mFont.h"
#include "screen/hud/chat_box.h"
#include "social/ChatManager.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"

namespace {
struct State {
  MyVector<ChatSummaryLine> lines;
};

// The value only makes the initializer run, which registers the listener.
const bool hearsToasts = [] {
  InfoMe::listeners.push_back([](const std::string& toast, bool) {
    ChatSummary::add({"[HT]", "", toast, 11, 11, 11});
  });
  return true;
}();
}  // namespace

namespace ChatSummary {
MyVector<ChatSummaryLine>& getLines() { return tab<State>().lines; }

void add(const ChatSummaryEntry& entry) {
  auto& lines = tab<State>().lines;
  const auto prefix = text(entry.tag, entry.sender.empty() ? "" : text(" @", entry.sender, ": "));
  const int width = GameScr::chatTextWidth();
  bool isFirst = true;
  // If the prefix fills the line, the text begins below it.
  const int beside = std::max(1, width - mFont::style8->getWidth(prefix));
  for (auto& part : TinNhan::WrapText(entry.text, width, nullptr, beside)) {
    auto line = make<ChatSummaryLine>();
    // Only the first part gets the tag and sender; the others just continue the text.
    if (std::exchange(isFirst, false)) line->tag = entry.tag, line->sender = entry.sender;
    line->text = std::move(part);
    line->tagStyle = entry.tagStyle;
    line->nameStyle = entry.nameStyle;
    line->textStyle = entry.textStyle;
    line->talk = entry.talk;
    lines.addElement(line);
    // Checked after each added line, so removing one is enough.
    if (lines.size() > ChatManager::mostLines) lines.removeElementAt(0);
  }
}
}  // namespace ChatSummary
