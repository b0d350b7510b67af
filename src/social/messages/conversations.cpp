// The view of the messages window that lists the private conversations.
#include <algorithm>

#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "social/ChatManager.h"
#include "social/messages/avatars.h"
#include "social/messages/rich_text.h"
#include "social/messages/views.h"
#include "social/messages/widgets.h"
#include "ui/GameCanvas.h"
#include "ui/pieces.h"

namespace {
using namespace TinNhan;
// Height of one row in logical pixels. paintRow puts name and time 6 below the top of the row and
// the preview 24 below it, so a change here must keep room for both lines.
constexpr int rowHeight = 52;

// Builds a new list on each call, with the private tabs in the order ChatManager holds them. A row
// number is a position in this list, so painting, opening and deleting must all look it up here
// and not in getTabs(), which also holds the channels.
MyVector<ChatTab> conversations() {
  MyVector<ChatTab> found;
  for (auto& tab : ChatManager::getTabs())
    if (tab->type == ChatTab::TYPE_PRIVATE) found.addElement(tab);
  return found;
}

std::string since(std::int64_t time) {
  using mSystem::day, mSystem::hour, mSystem::minute;
  // The same millisecond is taken off at the larger steps: exactly two hours gives (2 * hour - 1)
  // / hour, which is 1. A time slightly in the future makes the age negative and ends at "Vừa
  // xong".
  const auto age = mSystem::currentTimeMillis() - time - 1;  // exactly one minute still counts as "just now"
  if (age >= day) return text(age / day, " ngày trước");
  if (age >= hour) return text(age / hour, " giờ trước");
  return age >= minute ? text(age / minute, " phút trước") : "Vừa xong";
}

void paintRow(mGraphics& g, int index, const Area& row) {
  const auto talk = conversations().elementAt(index);
  const auto known = GetCharMeta(talk->name);
  PaintAvatar(g, GetAvatar(known.headPart), known.level, row.x + 22, row.y + row.h / 2);

  // An unread row gives up a second margin, 16 pixels instead of 8, so that the time leaves room
  // for the notice dot at the end.
  const int right = row.x + row.w - (talk->isUnread ? 2 * rowMargin : rowMargin);
  const auto time = since(talk->lastTime);
  mFont::style10->drawString(g, time, right, row.y + 6, mFont::RIGHT);
  // The time is drawn in full and the name gets what is left of the line, less a gap of 4. The
  // time must therefore be measured before the name is cut.
  const int nameWidth = right - mFont::style10->getWidth(time) - 4 - rowTextX;
  mFont::style11->drawString(g, FitWithEllipsis(talk->name, *mFont::style11, nameWidth), rowTextX, row.y + 6,
                             mFont::LEFT);
  const auto last = talk->messages.isEmpty() ? mResources::noMessages : talk->messages.lastElement()->text;
  // Colour codes and line breaks have to go before the text is measured, because the preview is a
  // single line and the codes would take up width.
  const auto preview = FitWithEllipsis(replaceAll(WithoutColour(last), "\n", " "), *mFont::style10,
                                       row.x + row.w - rowMargin - rowTextX);
  // The preview is already cut to the row. The huge width keeps WrapText from breaking it again,
  // so the first line holds all of it.
  const auto lines = WrapText(preview, 1 << 20);
  PaintText(g, lines.front(), rowTextX, row.y + 24, InkOnDark(mFont::style10));
  if (talk->isUnread) hud::paintNoticeDot(g, row, false);
}

// Sorts only when the list is opened. Later, rows would move away under the mouse.
void putNewestFirst() {
  auto talks = conversations().copy();
  // Descending by time of the last message. The sort is stable, so conversations with equal times
  // keep their order.
  std::ranges::stable_sort(talks, std::greater(), [](auto& talk) { return talk->lastTime; });
  auto& all = ChatManager::getTabs();
  // Moves each conversation to the end in turn, which leaves the channels in front in their old
  // order. World, A (time 5), Clan, B (time 9) becomes World, Clan, B, A.
  for (auto& talk : talks) all.removeElement(talk), all.addElement(talk);
}

// Enables both buttons, even if no row is chosen. That is why removeChosen checks the row itself.
bool hasAny() { return !conversations().isEmpty(); }

void removeAll() {
  GameCanvas::askFirst("Xóa tất cả tin nhắn riêng?", [] { ChatManager::removeAllPrivateTabs(); });
}

void removeChosen() {
  const auto talk = conversations().elementAt(GetSelectedRow());
  if (!talk) return;
  // The question holds on to the conversation, not to its row number. Rows may shift while the
  // dialog is open, and the number could then mean somebody else.
  GameCanvas::askFirst(text("Xóa tin nhắn với ", talk->name, "?"), [talk] { ChatManager::removePrivateTab(talk); });
}

bool isUnread() {
  return std::ranges::any_of(conversations(), [](auto& talk) { return talk->isUnread; });
}

// nameAt and open use the element without a null check, so they need a row below count(). The list
// is rebuilt for each call, so a row number must not be kept after a conversation is added or
// removed.
const MessageViews rows{
    {.view = PRIVATE_LIST,
     .caption = [] { return std::string("Tin nhắn riêng"); },
     .isUnread = isUnread,
     .open = putNewestFirst,
     .list = MessageViews::List{.rowHeight = rowHeight,
                                .count = [] { return conversations().size(); },
                                .nameAt = [](int row) { return conversations().elementAt(row)->name; },
                                .paint = paintRow,
                                .open = [](int row) { Open(conversations().elementAt(row)); },
                                .shown = [] { return GetPrivateTab() ? GetPrivateTab()->name : ""; },
                                .empty = "Không có tin nhắn riêng"},
     .buttons = {{"Xóa tất cả", removeAll, hasAny}, {"Xóa đã chọn", removeChosen, hasAny}}}};
}  // namespace
