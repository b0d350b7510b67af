// The list of the conversations with single players.
#include <algorithm>

#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/hud/UiNotice.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "social/ChatManager.h"
#include "social/messages/avatars.h"
#include "social/messages/pieces.h"
#include "social/messages/rich_text.h"
#include "social/messages/views.h"
#include "ui/Paint.h"

namespace {
using namespace TinNhan;
constexpr int rowHeight = 52, top = 12, below = 20;
constexpr int rowColor = 0xBC8159, rowEdge = 0x666666;
constexpr int textX = 48, margin = 8;
constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

MyVector<ChatTab> conversations() {
  MyVector<ChatTab> found;
  for (auto& tab : ChatManager::getTabs())
    if (tab->type == ChatTab::TYPE_PRIVATE) found.addElement(tab);
  return found;
}

std::string since(std::int64_t time) {
  const auto seconds = (mSystem::currentTimeMillis() - time - 1) / 1000;  // a whole minute is still just now
  if (seconds >= day) return text(seconds / day, " ngày trước");
  if (seconds >= hour) return text(seconds / hour, " giờ trước");
  return seconds >= minute ? text(seconds / minute, " phút trước") : "Vừa xong";
}

void paintRow(mGraphics& g, const Ref<ChatTab>& talk, const Area& row) {
  FillBox(g, row, talk == GetPrivateTab() ? Paint::frameColor : rowColor, rowEdge);
  const auto known = GetCharMeta(talk->name);
  PaintAvatar(g, GetAvatar(known.headPart), known.level, row.x + 22, row.y + row.h / 2);

  const int right = row.x + row.w - (talk->isUnread ? 2 * margin : margin);
  const auto time = since(talk->lastTime);
  mFont::style10->drawString(g, time, right, row.y + 6, mFont::RIGHT);
  const int nameWidth = right - mFont::style10->getWidth(time) - 4 - textX;
  mFont::style11->drawString(g, FitWithEllipsis(talk->name, *mFont::style11, nameWidth), textX, row.y + 6, mFont::LEFT);
  const auto last = talk->messages.isEmpty() ? mResources::noMessages : talk->messages.lastElement()->text;
  const auto preview = FitWithEllipsis(replaceAll(last, "\n", " "), *mFont::style10, row.x + row.w - margin - textX);
  const auto lines = WrapText(preview, 1 << 20);
  PaintText(g, lines.front(), textX, row.y + 24, InkOnDark(mFont::style10));
  if (talk->isUnread) UiNotice::paintDot(g, row, false);
}

int height(int) { return conversations().size() * rowHeight + top + below; }

void paint(mGraphics& g, const Area& seen) {
  const auto all = conversations();
  if (all.isEmpty())
    return mFont::style8->drawString(g, "Không có tin nhắn riêng", seen.w / 2, seen.h / 2, mFont::CENTER);
  for (int i = 0; i < all.size(); i++) {
    const Area row{3, top + i * rowHeight, seen.w - 6, rowHeight - 5};
    if (row.y + row.h >= seen.y && row.y <= seen.y + seen.h) paintRow(g, all.elementAt(i), row);
  }
}

void tap(int, int, int y) {
  if (auto talk = conversations().elementAt((y - top) / rowHeight)) Open(talk);
}

bool hasAny() { return !conversations().isEmpty(); }
bool hasChosen() { return bool(GetPrivateTab()); }
void removeChosen() { ChatManager::removePrivateTab(GetPrivateTab()); }

bool isUnread() {
  return std::ranges::any_of(conversations(), [](auto& talk) { return talk->isUnread; });
}

const MessageViews rows{
    {.view = PRIVATE_LIST,
     .caption = [] { return std::string("Tin nhắn riêng"); },
     .isUnread = isUnread,
     .height = height,
     .paint = paint,
     .tap = tap,
     .buttons = {{"Xóa tất cả", ChatManager::removeAllPrivateTabs, hasAny}, {"Xóa đã chọn", removeChosen, hasChosen}}}};
}  // namespace
