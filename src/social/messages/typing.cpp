/*
 * Keeps the line that the player types for each tab and sends messages with a pause between them.
 * GetLine swaps drafts when another conversation is shown. SendTyped checks the text and hands it
 * to SayInTurn, which queues it; sendNext, run at once and again on the tick, says one message
 * when the pause is over. A linked item travels in the queue with its message.
 */
#include "social/messages/typing.h"

#include <deque>
#include <utility>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "base/text.h"
#include "game/people/social_state.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "social/ChatManager.h"
#include "social/chat_line.h"
#include "social/messages/links.h"
#include "social/messages/plus_menu.h"
#include "social/messages/views.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
using namespace TinNhan;
constexpr int pauseMs = 3000;
constexpr int worldLevel = 10, worldPrice = 5;  // lượng

struct State {
  State() {
    line->setInputType(TField::INPUT_ANY);
    line->doneCommand = make<Command>("", TinNhan::SendTyped);
  }
  Ref<TField> line = make<TField>();
  Ref<ChatTab> talk;  // that it is written for
  std::int64_t readyAt = 0;
  LinkedItem linked;
  bool knowsWorldPrice = false;
  std::deque<Said> unsent;  // the next ones wait until the pause is over
};

std::int64_t remaining() { return tab<State>().readyAt - mSystem::currentTimeMillis(); }

const Array<Ref<Item>>& itemsOf(int list) {
  const auto own = Char::ownChar();
  return list == BOX ? own->box : list == BODY ? own->body : own->bag;
}

void sendNext() {
  auto& s = tab<State>();
  if (s.unsent.empty() || IsSendCoolingDown()) return;
  const auto next = s.unsent.front();
  s.unsent.pop_front();
  s.readyAt = mSystem::currentTimeMillis() + next.pauseMs;
  // While say() runs, linked holds the item of this message, for TakeLinkedItem to find; then the
  // item of the text being typed comes back.
  const auto later = std::exchange(s.linked, next.linked);
  GameScr::say(next.text, next.to);
  s.linked = later;
}
const At nextLine(Moment::TabTick, "messages", sendNext);

// The window may have opened there because of news, and not by the player's choice.
void askWorldPrice() {
  const auto& hints = mResources::worldChat;
  GameCanvas::ask(text(hints[1], " ", hints[2]), make<Command>(mResources::yes, [] {
                    GameCanvas::endDialog();
                    tab<State>().knowsWorldPrice = true;
                    // Starts again from the checks, since the text, level or gold may have changed
                    // while the question was open.
                    TinNhan::SendTyped();
                  }));
}
}  // namespace

namespace TinNhan {
// One field serves all conversations: the old text is kept as the draft of the talk it was written
// for. Without a shown tab nothing is swapped.
TField& GetLine() {
  auto& s = tab<State>();
  const auto shown = GetShownTab();
  if (!shown || shown == s.talk) return *s.line;
  if (s.talk) s.talk->draft = s.line->text;
  s.talk = shown;
  s.line->setText(shown->draft);
  return *s.line;
}

// reason must come in empty, because the result depends on it. It stays empty if no tab is shown,
// although the result is false.
bool CanSend(std::string& reason) {
  const auto own = Char::ownChar();
  const auto shown = GetShownTab();
  if (!shown) return false;
  if (shown->type == ChatTab::TYPE_SYSTEM) reason = "! Kênh hiện không thể nhập hãy đổi kênh khác";
  if (shown->type == ChatTab::TYPE_CLAN && own->clanName.empty()) reason = "! Hiện không có gia tộc";
  if (shown->type == ChatTab::TYPE_PARTY && GameScr::getPartyMembers().isEmpty()) reason = "! Hiện không có nhóm";
  if (shown->type == ChatTab::TYPE_WORLD) {
    if (own->level < worldLevel) reason = text("! Yêu cầu đạt cấp độ ", worldLevel, " để phát ngôn");
    else if (own->goldBars < worldPrice) reason = text("! Yêu cầu có ít nhất ", worldPrice, " lượng");
  }
  return reason.empty();
}

bool IsSendCoolingDown() { return remaining() > 0; }
void StartSendCooldown() { tab<State>().readyAt = mSystem::currentTimeMillis() + pauseMs; }
// Rounds up: 2001 ms left shows 3s, and 1 ms still shows 1s.
std::string GetSendLabel() { return IsSendCoolingDown() ? text((remaining() + 999) / 1000, "s") : mResources::send; }

void SendTyped() {
  auto& line = GetLine();
  const auto typed = trim(line.text);
  std::string reason;
  if (typed.empty() || !CanSend(reason)) return;
  auto& s = tab<State>();
  // Must come before the text is cleared, because the answer yes calls SendTyped again and needs
  // it.
  if (GetShownTab()->type == ChatTab::TYPE_WORLD && !s.knowsWorldPrice) return askWorldPrice();
  line.setText("");
  ClosePlusMenu();
  SayInTurn({GetShownTab(), typed, pauseMs, std::exchange(s.linked, {})});
}

void SayInTurn(const Said& said) {
  if (GameScr::obey(said.text, *said.to)) return;
  tab<State>().unsent.push_back(said);
  sendNext();
}

void LinkItem(const Ref<Item>& item, ItemList list) { tab<State>().linked = {list, item->index, item}; }

// Empties linked in any case, so a link is used once at most. The result is empty if the link was
// deleted from the text, or if the slot is now empty or holds an item with another link.
LinkedItem TakeLinkedItem(const std::string& typed) {
  auto linked = std::exchange(tab<State>().linked, {});
  if (!linked.item || typed.find(GetItemLink(*linked.item)) == typed.npos) return {};
  const auto& items = itemsOf(linked.list);
  const auto now = linked.index >= 0 && linked.index < items.size() ? items[linked.index] : nullptr;
  if (!now || GetItemLink(*now) != GetItemLink(*linked.item)) return {};  // something else lies there by now
  linked.item = now->clone();
  return linked;
}
}  // namespace TinNhan
