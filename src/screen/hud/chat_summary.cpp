/*
 * Gathers chat messages and toasts into the short lines that the chat box shows. Listeners
 * registered at program start receive both; addMessage() chooses sign, fonts and conversation by
 * channel, and add() wraps the text and appends the parts to the list of the current tab. The
 * conversation kept with a line decides what a tap on it opens.
 */
#include "screen/hud/chat_summary.h"

#include <algorithm>

#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "screen/hud/chat_box.h"
#include "social/ChatManager.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"

namespace {
struct State {
  MyVector<ChatSummaryLine> lines;
};

// The prefix and the font of each channel, by ChatTab::Type.
struct Look {
  const char* sign;
  int style;
};
// Indexed by the type of the tab, so the order must match ChatTab::Type. The system type has to
// return before the lookup.
constexpr Look looks[] = {{"[CC]", 10}, {"[PT]", 15}, {"[IB]", 9}, {"[TG]", 11}, {"[GT]", 14}};
constexpr int ownName = 10, linkedItem = 11, notice = 11, serverSign = 13;

void addMessage(const Ref<ChatTab>& tab, const Ref<ChatMessage>& message) {
  const auto &sender = message->sender, &words = message->text;
  // Tested before the type, so server notices appear whatever tab they come in.
  if (sender == mResources::serverNotice) return ChatSummary::add({"[SV]", sender, words, serverSign, notice, notice});
  if (tab->type == ChatTab::TYPE_SYSTEM) return;
  const auto& look = looks[tab->type];
  const bool isOwn = sender == Char::ownChar()->name;
  const int ink = message->item ? linkedItem : look.style;
  const int nameInk = isOwn ? ownName : look.style;
  const bool isForAll = tab->type == ChatTab::TYPE_PUBLIC || tab->type == ChatTab::TYPE_WORLD;
  // Lines of the public and world channels carry no conversation, so tapping them opens the
  // messages window.
  if (tab->type != ChatTab::TYPE_PRIVATE)
    return ChatSummary::add({look.sign, sender, words, look.style, nameInk, ink, isForAll ? nullptr : tab});
  // The ">" marks a line of the player; the name after it is the receiver.
  const auto sign = text(look.sign, isOwn ? " >" : "");
  ChatSummary::add({sign, tab->name, words, look.style, nameInk, ink, tab});
}

// Initialising this constant registers the listeners, once, without a call from elsewhere.
const bool listens = [] {
  ChatManager::listeners.push_back(addMessage);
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
  // Serves for measuring only; the box paints tag and sender itself. With a width of 150 and a
  // prefix of 60, the first part gets 90 and later parts 150.
  const auto prefix = text(entry.tag, entry.sender.empty() ? "" : text(" @", entry.sender, ": "));
  const int width = GameScr::chatTextWidth();
  bool isFirst = true;
  // If the prefix fills the line, the text begins below it.
  const int beside = std::max(1, width - mFont::style8->getWidth(prefix));
  for (auto& part : TinNhan::WrapText(entry.text, width, nullptr, beside)) {
    auto line = make<ChatSummaryLine>();
    // Only the first part gets the tag: the folded box looks for it to find where a message
    // begins.
    if (std::exchange(isFirst, false)) line->tag = entry.tag, line->sender = entry.sender;
    line->text = std::move(part);
    line->tagStyle = entry.tagStyle;
    line->nameStyle = entry.nameStyle;
    line->textStyle = entry.textStyle;
    line->talk = entry.talk;
    lines.addElement(line);
    // Trimmed after each part, so the list never stays above its limit; a very long message can
    // push out its own beginning.
    if (lines.size() > ChatManager::mostLines) lines.removeElementAt(0);
  }
}
}  // namespace ChatSummary
