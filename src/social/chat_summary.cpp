#include "social/chat_summary.h"

#include "app/tab.h"
#include "base/text.h"
#include "game/hud/chat_box.h"
#include "platform/mFont.h"
#include "ui/InfoMe.h"

namespace {
constexpr int mostLines = 50;

struct State {
  MyVector<ChatSummaryLine> lines;
};

void append(ChatSummaryLine line) {
  auto& lines = tab<State>().lines;
  lines.addElement(make<ChatSummaryLine>(std::move(line)));
  if (lines.size() > mostLines) lines.removeElementAt(0);
}

const bool hearsToasts = [] {
  InfoMe::readers.push_back([](const std::string& toast) { ChatSummary::add({"[HT]", "", toast, 11, 11, 11}); });
  return true;
}();
}  // namespace

namespace ChatSummary {
MyVector<ChatSummaryLine>& getLines() { return tab<State>().lines; }

void add(ChatSummaryLine line) {
  auto& font = *mFont::style8;
  const int width = GameScr::chatTextWidth();
  const auto prefix = text(line.tag, line.sender.empty() ? "" : text(" @", line.sender, ": "));
  const auto first = font.splitToList(line.text, width - font.getWidth(prefix)).elementAt(0);
  const auto rest = trim(std::string_view(line.text).substr(first.size()));
  const int style = line.textStyle;
  line.text = first;
  append(std::move(line));
  for (auto& more : font.splitToList(rest, width)) append({"", "", more, style, style, style});
}
}  // namespace ChatSummary
