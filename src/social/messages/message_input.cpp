/*
 * Holds the text field and carries its text from typing to the send queue. GetTextField swaps
 * drafts when another conversation is shown, so code that needs the field should go through it and
 * not through the state. SendTyped checks the channel, asks once about the price of the world
 * channel, and queues the text together with the linked item. CheckLink compares such a link with
 * what now lies in the item's slot.
 */
#include "social/messages/message_input.h"

#include <utility>

#include "base/text.h"
#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "social/chat_line.h"
#include "social/messages/links.h"
#include "social/messages/plus_menu.h"
#include "social/messages/views.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/TField.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/people.h"

namespace {
using namespace TinNhan;
constexpr int worldLevel = 10, worldPrice = 5;  // level and lượng that a player needs for the world channel

struct State {
  State() {
    line->setInputType(TField::INPUT_ANY);
    line->doneCommand = make<Command>("", TinNhan::SendTyped);
  }
  Ref<TField> line = make<TField>();
  Ref<ChatTab> talk;  // the conversation that the typed text is for
  LinkedItem linked;
  bool knowsWorldPrice = false;
};

const Array<Ref<Item>>& itemsOf(int list) {
  const auto own = Char::ownChar();
  // Any value other than BOX and BODY means the bag.
  return list == BOX ? own->box : list == BODY ? own->body : own->bag;
}

// Asks before the first typed message to the world channel after the window was opened. The message costs lượng, and
// the window may still show that channel when the player means to write to a friend.
void askWorldPrice() {
  const auto& hints = mResources::worldChat;
  // Confirming starts SendTyped from the beginning, so the channel and the text are checked again
  // as they are at that moment.
  GameCanvas::askFirst(text(hints[1], " ", hints[2]), [] {
    tab<State>().knowsWorldPrice = true;
    TinNhan::SendTyped();
  });
}

}  // namespace

namespace TinNhan {
TField& GetTextField() {
  auto& s = tab<State>();
  const auto shown = GetShownTab();
  if (!shown || shown == s.talk) return *s.line;
  // The old text must be stored before talk changes, or it would end up in the wrong conversation.
  // With "hel" typed for A, showing B stores "hel" in A and loads the draft of B.
  if (s.talk) s.talk->draft = s.line->text;
  s.talk = shown;
  s.line->setText(shown->draft);
  s.line->hint = shown->name;
  return *s.line;
}

void SaveDraft() {
  auto& s = tab<State>();
  if (s.talk) s.talk->draft = s.line->text;
  // With talk cleared, the next GetTextField loads the draft again, even if the same conversation
  // is shown. Otherwise the field would stay empty and that emptiness would later replace the
  // draft.
  s.talk = nullptr;
  s.line->setText("");
  s.line->setFocus(false);
}

bool CanSend(std::string& reason) {
  const auto own = Char::ownChar();
  const auto shown = GetShownTab();
  // With no conversation shown the answer is no, but the reason stays empty.
  if (!shown) return false;
  if (shown->type == ChatTab::TYPE_SYSTEM) reason = "! Kênh hiện không thể nhập hãy đổi kênh khác";
  if (shown->type == ChatTab::TYPE_CLAN && own->clanName.empty()) reason = "! Hiện không có gia tộc";
  if (shown->type == ChatTab::TYPE_PARTY && GameScr::getPartyMembers().isEmpty()) reason = "! Hiện không có nhóm";
  if (shown->type == ChatTab::TYPE_WORLD) {
    if (own->level < worldLevel) reason = text("! Yêu cầu đạt cấp độ ", worldLevel, " để phát ngôn");
    else if (own->goldBars < worldPrice) reason = text("! Yêu cầu có ít nhất ", worldPrice, " lượng");
  }
  // The result depends on the text alone, so the caller must pass in an empty string.
  return reason.empty();
}

std::string GetSendLabel() {
  const auto wait = GameScr::msToNextLine();
  // Rounded up, so 2001 ms shows as "3s" and the last millisecond as "1s" rather than "0s".
  return wait > 0 ? text((wait + 999) / 1000, "s") : mResources::send;
}

void SendTyped() {
  auto& line = GetTextField();
  const auto typed = trim(line.text);
  std::string reason;
  if (typed.empty() || !CanSend(reason)) return;
  auto& s = tab<State>();
  // This comes after CanSend, so nobody is asked to accept the price of a message that can't be
  // sent. The text stays in the field until the question is answered.
  if (GetShownTab()->type == ChatTab::TYPE_WORLD && !s.knowsWorldPrice) return askWorldPrice();
  line.setText("");
  ClosePlusMenu();
  // Taking the link out of the state keeps it from going along with the next message too.
  GameScr::queueChatLine({GetShownTab(), typed, pauseMs, std::exchange(s.linked, {})});
}

void ForgetWorldPrice() { tab<State>().knowsWorldPrice = false; }

void LinkItem(const Ref<Item>& item, ItemList list) { tab<State>().linked = {list, item->index, item}; }

LinkedItem CheckLink(LinkedItem linked, const std::string& typed) {
  // Deleting or editing the link in the text is enough to drop the item, because its exact link
  // text must still be there.
  if (!linked.item || typed.find(GetItemLink(*linked.item)) == typed.npos) return {};
  const auto& items = itemsOf(linked.list);
  // The list may have become shorter since the item was linked, so the index is checked again.
  const auto now = linked.index >= 0 && linked.index < items.size() ? items[linked.index] : nullptr;
  if (!now || GetItemLink(*now) != GetItemLink(*linked.item)) return {};  // the item has moved or changed
  // The copy holds the item as it is now, so later changes in the bag don't reach the message.
  linked.item = now->clone();
  return linked;
}
}  // namespace TinNhan
