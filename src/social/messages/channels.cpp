// The views that show messages: one for each channel, and one for the conversation with another player.
#include <algorithm>

#include "base/text.h"
#include "panel/GameScr.h"
#include "panel/player_menu.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "social/messages/bubbles.h"
#include "social/messages/item_detail.h"
#include "social/messages/message_input.h"
#include "social/messages/open_messages.h"
#include "social/messages/views.h"
#include "social/messages/widgets.h"
#include "tiles/TileMap.h"
#include "ui/canvas_dialogs.h"

namespace {
using namespace TinNhan;

// Shared by all the views below. A switch to another conversation makes Bubbles::update build the
// bubbles again.
struct State {
  Bubbles bubbles;
};

// The rows take plain function pointers, which can't capture a channel, so the type is a template
// argument.
template <ChatTab::Type type>
std::string title() {
  return ChatManager::channel(type)->name;
}
template <ChatTab::Type type>
bool isUnread() {
  return ChatManager::channel(type)->isUnread;
}
std::string partnerName() { return GetPrivateTab() ? GetPrivateTab()->name : ""; }
bool isPartnerUnread() { return GetPrivateTab() && GetPrivateTab()->isUnread; }

// Also brings the bubbles up to date, so it has to run before paint and tap, which use them as
// they are. When old messages are dropped from the top, the content is moved by the height they
// had, and the text being read stays in place.
int height(int width) {
  auto& bubbles = tab<State>().bubbles;
  const auto shown = GetShownTab();
  if (!shown) return 0;
  MoveContent(-bubbles.update(shown, width));
  return bubbles.height() + contentTop + contentBottom;
}

void paint(mGraphics& g, const Area& seen) {
  const auto& bubbles = tab<State>().bubbles.all();
  if (bubbles.empty())
    return mFont::style8->drawString(g, mResources::noMessages, seen.w / 2, seen.h / 2, mFont::CENTER);
  g.translate(0, contentTop);
  // Skips bubbles outside the visible part. Their coordinates don't include contentTop, so it is
  // added for the comparison.
  for (auto& b : bubbles)
    if (b.top + b.height + contentTop >= seen.y && b.top + contentTop <= seen.y + seen.h) PaintBubble(g, b);
  g.translate(0, -contentTop);
}

// Drops the first character and the colons at the end: "@An:" gives "An". The mention mustn't be
// empty, or substr throws. If only colons follow, npos + 1 is 0 and the name is empty.
std::string nameIn(std::string_view mention) {
  const auto name = mention.substr(1);
  return trim(name.substr(0, name.find_last_not_of(':') + 1));
}

// If the link doesn't show the real name of its map, ask before the character goes there: other players send links that
// say "village" and lead into danger.
void followLink(const Place& place) {
  if (place.isNamed) return GoTo(place);
  const auto question = text("Liên kết này dẫn đến ", TileMap::mapNames[place.map], ". Đi đến đó?");
  // Captures a copy, because the bubble with the place may be gone when the player answers.
  GameCanvas::askFirst(question, [place] { GoTo(place); });
}

void tapBubble(const Bubble& b, int x, int y) {
  // A Ref of its own keeps the message alive, whatever the tap does to the bubbles.
  const auto message = b.message;
  if (!b.isNotice && b.portrait.holds(x, y)) return GameScr::openPlayerMenu(message->sender);
  // Notices have neither frame nor portrait, so they skip both checks and react over their whole
  // width.
  if (!b.isNotice && !b.frame.holds(x, y)) return;
  const auto* piece = FindPiece(b, x, y);
  // The order decides what a tap means. A name wins over the item of the message, and an item wins
  // over a link to a place, so the link works only in messages without an item.
  if (piece && piece->kind == Piece::Name) return GameScr::openPlayerMenu(nameIn(piece->text));
  if (const auto* kind = MessageKinds::find(*message)) return kind->tap(message);
  if (message->item) return ShowItem(message->item);
  if (piece && piece->place) followLink(*piece->place);
}

void tap(int, int x, int y) {
  const auto& bubbles = tab<State>().bubbles.all();
  // Looks at the height only; tapBubble checks x. A tap in the gap between two bubbles finds none.
  const auto b = std::ranges::find_if(
      bubbles, [&](auto& b) { return y - contentTop >= b.top && y - contentTop < b.top + b.height; });
  if (b != bubbles.end()) tapBubble(*b, x, y - contentTop);
}

// The views differ only in caption, unread mark and what happens when the window opens. They share
// height, paint and tap, which work on whatever GetShownTab returns.
MessageViews::Row channel(
    View view, std::string (*caption)(), bool (*isUnread)(), void (*windowOpened)() = [] {}) {
  return {.view = view,
          .caption = caption,
          .isUnread = isUnread,
          .windowOpened = windowOpened,
          .height = height,
          .paint = paint,
          .tap = tap,
          .growsBelow = true};
}
const MessageViews rows{channel(SYSTEM, title<ChatTab::TYPE_SYSTEM>, isUnread<ChatTab::TYPE_SYSTEM>),
                        channel(PUBLIC, title<ChatTab::TYPE_PUBLIC>, isUnread<ChatTab::TYPE_PUBLIC>),
                        channel(WORLD, title<ChatTab::TYPE_WORLD>, isUnread<ChatTab::TYPE_WORLD>, ForgetWorldPrice),
                        channel(CLAN, title<ChatTab::TYPE_CLAN>, isUnread<ChatTab::TYPE_CLAN>),
                        channel(PARTY, title<ChatTab::TYPE_PARTY>, isUnread<ChatTab::TYPE_PARTY>),
                        channel(PRIVATE, partnerName, isPartnerUnread)};
}  // namespace
