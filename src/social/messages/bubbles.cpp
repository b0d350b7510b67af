/*
 * Measures chat messages, stacks them from top to bottom and paints them. Bubbles::update turns
 * each new message into a Bubble with final coordinates, and PaintBubble and FindPiece later work
 * from these alone. A message for which MessageKinds has an entry keeps no lines and is measured
 * and painted by that entry. Since bubbles are kept, they show a sender's level and head as known
 * when they were made.
 */
#include "social/messages/bubbles.h"

#include <algorithm>
#include <utility>

#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "social/messages/avatars.h"
#include "social/messages/views.h"
#include "ui/hud_images.h"
#include "world/characters/Char.h"

namespace {
using namespace TinNhan;
constexpr int portraitRoom = 37, portraitSize = 32, nameRow = 14;
constexpr int frameRoom = 13, leastFrame = 24;  // frame width: that of the text plus frameRoom, at least leastFrame
constexpr int lineHeight = 15, tallLine = 26;
constexpr int gap = 4, noticeGap = 2, margin = 4;

int heightOf(const TextLine& line) { return line.isTall ? tallLine : lineHeight; }

void setSender(Bubble& b, int width) {
  const auto& sender = b.message->sender;
  b.isNotice = sender.empty() || sender == mResources::serverNotice;
  // A notice keeps its name, avatar and frame empty, so code that uses them has to check isNotice
  // first.
  if (b.isNotice) return;
  b.isOwn = sender == Char::ownChar()->name;
  b.name = FitWithEllipsis(sender, *mFont::style35, width - 2 * portraitRoom);
  const auto known = GetCharMeta(sender);
  b.level = known.level;
  b.avatar = GetAvatar(known.headPart);
}

Bubble makeBubble(const Ref<ChatMessage>& message, int width, int top) {
  Bubble b{.message = message, .top = top};
  setSender(b, width);
  const auto* kind = MessageKinds::find(*message);
  // With a width of 200 a notice gets 192 for its text, and a player's message 200 - 37 - 13 - 4 =
  // 146.
  const int room = b.isNotice ? width - 2 * margin : width - portraitRoom - frameRoom - margin;
  if (!kind) b.lines = WrapText(WithoutColour(message->text), room, message->item);
  int textWidth = kind ? kind->width(*message) : 0, textHeight = kind ? lineHeight : 0;
  for (auto& line : b.lines) {
    textWidth = std::max(textWidth, line.width);
    textHeight += heightOf(line);
  }
  if (b.isNotice) {
    b.textX = margin;
    b.textY = top;
    b.height = textHeight;
    return b;
  }
  const int w = std::max(textWidth + frameRoom, leastFrame);
  // Own frames end portraitRoom before the right edge. With a width of 200 and w = 100 the frame
  // goes from 63 to 163.
  b.frame = {b.isOwn ? width - portraitRoom - w : portraitRoom, top + nameRow, w, textHeight + 5};
  b.portrait = {b.isOwn ? width - margin - portraitSize : margin, top + 2, portraitSize, portraitSize};
  // The 13 pixels of frameRoom are split into 5 and 8 for own messages, and into 9 and 4 for
  // others, as the frame is mirrored.
  b.textX = b.frame.x + (b.isOwn ? 5 : 9);
  b.textY = b.frame.y + 2;
  b.height = nameRow + b.frame.h;
  return b;
}

// Paints the frame at any size: the corners stay as they are, edges and middle are repeated.
void paintFrame(mGraphics& g, const Area& to, bool isMirrored) {
  const Ref<Image>& image = hud::chatBubble;
  const int w = mGraphics::getImageWidth(image), h = mGraphics::getImageHeight(image);
  const int cornerW = w * 13 / 100, cornerH = h / 4;
  // True only for an image with a width or height of 0. The steps below would then be 0 and the
  // loops would never end.
  if (w <= 2 * cornerW || h <= 2 * cornerH) return;
  const int columns[] = {0, cornerW, w - cornerW, w}, rows[] = {0, cornerH, h - cornerH, h};
  const int left[] = {to.x, to.x + cornerW, to.x + to.w - cornerW, to.x + to.w};
  const int top[] = {to.y, to.y + cornerH, to.y + to.h - cornerH, to.y + to.h};
  for (int row = 0; row < 3; row++)
    for (int column = 0; column < 3; column++) {
      // Mirroring takes the source columns in reverse order, and drawRegion also flips each piece.
      const int from = isMirrored ? 2 - column : column;
      const int stepX = std::min(w / 2, columns[from + 1] - columns[from]), stepY = rows[row + 1] - rows[row];
      for (int y = top[row]; y < top[row + 1]; y += stepY)
        for (int x = left[column]; x < left[column + 1]; x += stepX)
          g.drawRegion(image, columns[from], rows[row], std::min(stepX, left[column + 1] - x),
                       std::min(stepY, top[row + 1] - y), isMirrored ? 2 : 0, x, y, 0);
    }
}
}  // namespace

namespace TinNhan {
int Bubbles::update(const Ref<ChatTab>& conversation, int width) {
  // Another conversation or width makes every measured position invalid, so all bubbles are made
  // again.
  if (!(conversation == conversation_) || width != width_) all_.clear();
  conversation_ = conversation;
  width_ = width;
  const auto& messages = conversation->messages;
  int gone = 0, hole = -1;  // gone: height removed so far; hole: top of the gap above this bubble, or -1
  std::vector<Bubble> kept;
  for (auto& b : all_) {
    // The message at index kept.size() is the next one expected. A bubble with a different message
    // was removed from the conversation. This relies on messages keeping their order and new ones
    // being added at the end.
    if (!(b.message == messages.elementAt(long(kept.size())))) {
      if (hole < 0) hole = b.top;
      continue;
    }
    // Measured from top to top, so the gap between bubbles is included. With tops 0, 40 and 80 and
    // the first one removed, gone becomes 40 and the others move to 0 and 40. Bubbles removed at
    // the end don't count, as nothing below them moves.
    if (hole >= 0) gone += b.top - std::exchange(hole, -1);
    // These are all absolute, so they have to move together.
    for (int* y : {&b.top, &b.frame.y, &b.portrait.y, &b.textY}) *y -= gone;
    kept.push_back(std::move(b));
  }
  all_ = std::move(kept);
  while (int(all_.size()) < messages.size()) {
    // The distance depends on the bubble above: 2 pixels after a notice, otherwise 4.
    const int top = all_.empty() ? 0 : height() + (all_.back().isNotice ? noticeGap : gap);
    all_.push_back(makeBubble(messages.elementAt(long(all_.size())), width, top));
  }
  return gone;
}

void PaintBubble(mGraphics& g, const Bubble& b) {
  if (!b.isNotice) {
    paintFrame(g, b.frame, !b.isOwn);
    PaintAvatar(g, b.avatar, b.level, b.portrait.x + portraitSize / 2, b.portrait.y + portraitSize / 2);
    const int nameX = b.isOwn ? b.frame.x + b.frame.w : b.frame.x + 4;
    mFont::style35->drawString(g, b.name, nameX, b.top, b.isOwn ? mFont::RIGHT : mFont::LEFT);
  }
  const auto& message = *b.message;
  if (const auto* kind = MessageKinds::find(message)) return kind->paint(g, message, b.textX, b.textY, b.isOwn);
  static const auto blue = make<mFont>(39);
  const auto ink = InkOnLight(blue);
  int y = b.textY;
  for (auto& line : b.lines) {
    const int height = heightOf(line);
    // Centres the text in a tall line: (26 - 15) / 2 = 5 pixels down.
    PaintText(g, line, b.textX, y + (height - lineHeight) / 2, ink, message.item ? &*message.item : nullptr);
    y += height;
  }
}

// Adds up the line heights just as PaintBubble does; both must change together. Returns null for
// messages that MessageKinds paints, as they have no lines.
const Piece* FindPiece(const Bubble& b, int x, int y) {
  int top = b.textY;
  for (auto& line : b.lines) {
    if (y >= top && y < top + heightOf(line)) return line.at(x - b.textX);
    top += heightOf(line);
  }
  return nullptr;
}
}  // namespace TinNhan
